import type { TurntableInfo } from '@/api/turntable/turntable_info'
import { locator } from '@/kernel/locator'
import { session } from '@/session/session'

/** The link with which a player invites friends. The website expects exactly this spelling. */
export function invitationLink({ taskPushId, taskConfigId, freeSpinRewardConfigVO }: TurntableInfo) {
  const task = encodeURIComponent(`{"taskId":${taskPushId},"taskConfigId":${taskConfigId}}`)
  const code = locator.find('UserService').getInviteCode()
  return `${freeSpinRewardConfigVO.shareDomain}/web/static/share/free_spin_share_info?c=${code}/activityCode=freeSpin/otherParam=${task}/invitePlayrId=${session.user.playerId}`
}
