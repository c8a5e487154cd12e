import { watch } from 'vue'
import { locator } from '@/kernel/locator'
import { logger, reportError } from '@/kernel/logger'
import { JackpotShareManager } from '@/page/jackpot/share/jackpot_share_manager'
import { onLinks } from '@/platform/links'
import { isNative } from '@/platform/native'
import { betweenTabs } from '@/platform/other_tabs'
import { packageInfo } from '@/platform/package_info'
import { session } from '@/session/session'

/** Waits until the site's configuration has loaded, because a link may have just started the app. */
async function waitForSite() {
  if (session.site.showDomain) return
  await new Promise((known) => watch(() => session.site.showDomain, known, { once: true }))
}

async function findWaitingLogin() {
  if (locator.isRegistered('SocialLoginController')) return locator.find('SocialLoginController')
  if (!isNative) return null
  return (await import('@/page/account/outside/social_login_controller')).SocialLoginController.afterRestart()
}

/**
 * Handles links that belong to the app: the result of a login with Google or Telegram, or a page that a player has
 * shared. Ignores all other links.
 */
export async function onAppLink(link: string) {
  const { packageName } = await packageInfo()
  logger.logs(`main onAppLink: ${link.replace(/\?.*/s, '')}`)
  if (link.startsWith(`socialtriloginapp://${packageName}.social?p=`)) {
    await (await findWaitingLogin())?.handleIncomingLink(link)
  } else if (link.startsWith(`activityinapp://${packageName}.activity`)) {
    const query = /value=%22(.+)%22/s.exec(link)?.[1]
    if (!query) return
    // If the player registers now, he counts as invited by the player who has shared the link.
    ;(await import('@/page/account/register/invitation')).followInvitation(query)
    await waitForSite()
    JackpotShareManager.jackpotOpenApp(query)
  }
}

/** Starts to handle links that lead into the app. */
export function initDeepLinks() {
  const follow = (link: string) => void onAppLink(link).catch(reportError)
  if (isNative) return onLinks(follow)
  // A browser opens the link in a new tab, but the login was started in another tab, which waits for its result. So
  // the link is passed on to the other tabs, and this tab closes.
  const sendToOtherTabs = betweenTabs('links', follow)
  onLinks((link) => {
    follow(link)
    if (!link.startsWith('socialtriloginapp:')) return
    sendToOtherTabs(link)
    close()
  })
}
