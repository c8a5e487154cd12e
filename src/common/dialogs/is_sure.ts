import type { Checked } from '@/translation/message'
import { KxDialogType, KxDialogWidget } from './kx_dialog_widget'

/** Asks what can be answered with yes or no; closing it is a no. */
export async function isSure<Question extends string>(question: Checked<Question>): Promise<boolean> {
  const dialog = KxDialogWidget.showDialog(question, 'common_tip', KxDialogType.typeDefault, {
    leftBtnString: 'common_no',
    rightBtnString: 'common_yes',
    cancelTap: () => dialog.layer.close(),
    confirmTap: () => dialog.layer.close(true),
  })
  return (await dialog) === true
}
