import { readJson } from '@/kernel/json'
import { reportError } from '@/kernel/logger'
import { isOnSite } from '@/page/web/page_address'
import { isNative } from '@/platform/native'

/** Who has invited a new player, and to which prize wheel, jackpot or task. */
export interface Invitation {
  inviteCode?: string
  activityCode?: string
  activityJackpotId?: string
  taskConfigId?: string
  taskId?: string
}

/**
 * Reads the invitation from a link, or from a path of the site. Which values count depends on the page that the link
 * leads to. Links of the prize wheel separate the values by slashes.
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

/** The invitation in the newest link that has opened the app. */
let fromLink: Invitation = {}

/** Remembers the invitation in a link that has opened the app. `link` is a path with its query. */
export function followInvitation(link: string) {
  const invitation = extractValuesAll(link)
  if (invitation.inviteCode) fromLink = invitation
}

/** Returns the invitation in the current URL, or else the one in the newest link that has opened the app. */
export function invitationHere() {
  const here = extractValuesAll(globalThis.location?.href ?? '')
  return here.inviteCode ? here : fromLink
}

/** Returns the invitation in the link that has led the player here, or else the one in his clipboard. */
export async function getClipboardText(): Promise<Invitation> {
  const here = invitationHere()
  if (here.inviteCode) return here
  try {
    // Reads the clipboard only if that is allowed already. Otherwise, a browser would ask the player.
    const allowed =
      isNative ||
      (await navigator.permissions.query({ name: 'clipboard-read' as PermissionName })).state === 'granted'
    if (!allowed) return {}
    const { Clipboard } = await import('@capacitor/clipboard')
    const { value } = await Clipboard.read()
    return isOnSite(/https?:\/\/\S+/.exec(value)?.[0] ?? '') ? extractValuesAll(value) : {}
  } catch {
    // The clipboard is empty, or can't be read.
    return {}
  }
}
