import type { Checked } from '@/translation/message'
import { KxDialogType, KxDialogWidget } from './kx_dialog_widget'

/** Asks the player a yes-or-no question. Resolves with `undefined` if he closes the dialog without an answer. */
export async function askYesOrNo<Question extends string>(
  question: Checked<Question>,
): Promise<boolean | undefined> {
  const dialog = KxDialogWidget.showDialog(question, 'common_tip', KxDialogType.typeDefault, {
    leftBtnString: 'common_no',
    rightBtnString: 'common_yes',
    cancelTap: () => dialog.layer.close(false),
    confirmTap: () => dialog.layer.close(true),
  })
  return (await dialog) as boolean | undefined
}

/** Like `askYesOrNo()`, but closing the dialog counts as "no". */
export const askToConfirm = async <Question extends string>(question: Checked<Question>): Promise<boolean> =>
  (await askYesOrNo(question)) === true
