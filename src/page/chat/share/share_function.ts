import { ReferEranReportEvent } from '@/api/refer/refer_eran_report_event'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { canOpen, openOutside } from '@/platform/launcher'

/** The address that opens each app to share with. The shared text is appended. */
const ADDRESSES = {
  facebook: 'https://www.facebook.com/sharer/sharer.php?u=',
  whatsApp: 'https://api.whatsapp.com/send?text=',
  line: 'https://line.me/R/msg/text/?',
  messenger: 'fb-messenger://share?link=',
  telegram: 'https://t.me/share/url?url=',
  twitter: 'https://twitter.com/intent/tweet?url=',
  email: 'mailto:?subject=Check%20out%20this%20link!&body=',
}
const WITHOUT_MESSENGER = 'https://www.messenger.com'

export type ChatShareType = keyof typeof ADDRESSES

/** Called with whether the other app has opened. Whether the player shares anything there is unknown. */
export type ShareResult = (isOpen: boolean) => void

export async function shareFunction(target: ChatShareType, text: string, result?: ShareResult) {
  ReferEranReportEvent.referThirdpartyClick(target)
  const address = ADDRESSES[target] + encodeURIComponent(text)
  let isOpen = false
  if (await canOpen(address)) isOpen = await openOutside(address)
  else if (target === 'email')
    return KxToastWidget.showError('Failed to share email, please check the system email！')
  else if (target === 'messenger') isOpen = await openOutside(WITHOUT_MESSENGER)
  result?.(isOpen)
}
