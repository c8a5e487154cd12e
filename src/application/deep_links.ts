import { watch } from 'vue'
import { locator } from '@/kernel/locator'
import { logger, reportError } from '@/kernel/logger'
import { JackpotShareManager } from '@/page/jackpot/share/jackpot_share_manager'
import { onLinks } from '@/platform/links'
import { isNative } from '@/platform/native'
import { betweenTabs } from '@/platform/other_tabs'
import { packageInfo } from '@/platform/package_info'
import { session } from '@/session/session'

/** A link can start the app, before it knows its site. */
async function siteKnown() {
  if (session.site.showDomain) return
  await new Promise((known) => watch(() => session.site.showDomain, known, { once: true }))
}

async function waitingLogin() {
  if (locator.isRegistered('SocialLoginController')) return locator.find('SocialLoginController')
  if (!isNative) return null
  return (await import('@/page/account/outside/social_login_controller')).SocialLoginController.afterRestart()
}

/** Takes a link of the app's own to whoever it concerns; drops all others. */
export async function onAppLink(link: string) {
  const { packageName } = await packageInfo()
  logger.logs(`main onAppLink: ${link.replace(/\?.*/s, '')}`)
  if (link.startsWith(`socialtriloginapp://${packageName}.social?p=`)) {
    await (await waitingLogin())?.handleIncomingLink(link)
  } else if (link.startsWith(`activityinapp://${packageName}.activity`)) {
    const query = /value=%22(.+)%22/s.exec(link)?.[1]
    if (!query) return
    // Whoever has no account yet registers as the guest of the one who has shared it.
    ;(await import('@/page/account/register/invitation')).followInvitation(query)
    await siteKnown()
    JackpotShareManager.jackpotOpenApp(query)
  }
}

/** Follows the links that lead into the app. */
export function initDeepLinks() {
  const hear = (link: string) => void onAppLink(link).catch(reportError)
  if (isNative) return onLinks(hear)
  // A browser opens them in a tab of their own; the login that waits for its answer is in another.
  const tellOthers = betweenTabs('links', hear)
  onLinks((link) => {
    hear(link)
    if (!link.startsWith('socialtriloginapp:')) return
    tellOthers(link)
    close()
  })
}
