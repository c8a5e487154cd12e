import { readJson } from '@/kernel/json'
import { reportError } from '@/kernel/logger'
import { isOnSite } from '@/page/web/page_address'
import { isNative } from '@/platform/native'

/** Who invited a new player, and to what. */
export interface Invitation {
  inviteCode?: string
  activityCode?: string
  activityJackpotId?: string
  taskConfigId?: string
  taskId?: string
}

/**
 * What a copied link tells, by the kind of page that it leads to; it may be a path of the site alone. Links of the prize
 * wheel part it by slashes.
 */
export function extractValuesAll(link: string): Invitation {
  const valueOf = (name: string) =>
    new RegExp(String.raw`(?:^|[?&/\s])${name}=((?:(?!/\w+=)[^&])+)`).exec(link)?.[1]
  const inviteCode = valueOf('c')
  if (link.includes('freeSpin'))
    return { inviteCode, activityCode: valueOf('activityCode'), ...taskOf(valueOf('otherParam')) }
  if (link.includes('jackpot')) return { inviteCode, activityJackpotId: valueOf('activityJackpotId') }
  if (link.includes('refer') || /^(https?:\/)?\//.test(link)) return { inviteCode }
  return {}
}

function taskOf(json: string | undefined): Invitation {
  if (!json) return {}
  try {
    const text = json.startsWith('%7B') ? decodeURIComponent(json) : json
    const { taskConfigId = null, taskId = null } = readJson(text) as Record<string, unknown>
    return { taskConfigId: String(taskConfigId), taskId: String(taskId) }
  } catch (error) {
    reportError(error)
    return {}
  }
}

/** What the newest link into the app has brought. */
let brought: Invitation = {}

/** `link` is a path and query of the site. */
export function followInvitation(link: string) {
  const invitation = extractValuesAll(link)
  if (invitation.inviteCode) brought = invitation
}

/** The invitation whose link has opened the app. */
export function invitationHere() {
  const here = extractValuesAll(globalThis.location?.href ?? '')
  return here.inviteCode ? here : brought
}

/**
 * The invitation that has led the player here, or that he copied before coming. Links of other sites are none of the
 * app's business.
 */
export async function getClipboardText(): Promise<Invitation> {
  const here = invitationHere()
  if (here.inviteCode) return here
  try {
    // A browser would ask the player first, who has no idea why.
    const allowed =
      isNative ||
      (await navigator.permissions.query({ name: 'clipboard-read' as PermissionName })).state === 'granted'
    if (!allowed) return {}
    const { Clipboard } = await import('@capacitor/clipboard')
    const { value } = await Clipboard.read()
    return isOnSite(/https?:\/\/\S+/.exec(value)?.[0] ?? '') ? extractValuesAll(value) : {}
  } catch {
    // There is nothing to read.
    return {}
  }
}
