/*
 * Greets a player by name in a snack bar, after a return or a registration. The names come from
 * the session unless one is passed.
 */
import { afterValue, beforeValue } from '@/common/texts/around_value'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { session } from '@/session/session'
import { tr, trNamed } from '@/translation/message'

export function welcomeBack() {
  // Splitting at the placeholder lets the name be passed separately. Without a placeholder,
  // `after` is empty.
  const [before = '', after = ''] = tr('common_welcome_back').split('{username}')
  KxShowSnackbar.showSnackbarMoreText(
    'common_welcome',
    beforeValue(before),
    session.user.username,
    afterValue(after),
  )
}

export function welcomeNewPlayer(username = session.user.username) {
  const names = { username, platformName: session.site.platformName ?? '' }
  KxShowSnackbar.showCustomSnackbar(
    'push_notice_register_email_title',
    KxShowSnackbar.getNamesText(trNamed('push_notice_register_email_desc', names), Object.values(names)),
  )
}
