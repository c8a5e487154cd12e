import { findPlayer, infoOf } from '../account/accounts'
import { awardsOf, THRESHOLDS } from '../account/vip_levels'
import { reportActions } from '../bonus/actions'
import { type Call, loggedIn, Refusal, serve } from '../core'
import type { Player } from '../players'
import { CURRENCY, gain, grant, missingIn, mostAt, pointsFor, redeem } from '../vip/levels'
import { feeConfig } from '../wallet/fees'

const DEPOSITS = [10, 50, 100, 500, 1_000]

/** The free withdrawals, which are the same at all levels. */
const quotaOf = (call: Call) => feeConfig({ ...call, body: { currency: CURRENCY } }).configVipRewardVO

function standingOf(player: Player) {
  reportActions()
  const { vipLevel, experience } = infoOf(player)
  const awards = [...awardsOf(player)].map(([wealCode, award]) => ({
    redeemExperience: String(award),
    vipLevel,
    playerId: player.id,
    wealCode,
  }))
  return { vipLevel, experience, awards }
}

/** The data of the VIP page. Guests see the levels, too. */
function progress(call: Call) {
  const { player } = call
  const { vipLevel, experience, awards } = player
    ? standingOf(player)
    : { vipLevel: 0, experience: '0', awards: [] }
  const quota = player && quotaOf(call)
  return {
    currLevel: vipLevel,
    cashFreeType: quota?.cashFreeType,
    experience,
    baseCurrency: CURRENCY,
    tgChannel: `http://${call.headers.host}/links/telegram`,
    vipProgressLevelDetailVOList: THRESHOLDS.map((needed, level) => ({
      currLevel: level,
      dayCashTimes: quota?.levelList[0]!.dayCashTimes,
      experienceMaxAble: String(mostAt(level)),
      monthCashLimit: quota?.levelList[0]!.monthCashLimit,
      needWaterValue: String(needed),
      vipRewardLevelRechargeVOList: (mostAt(level) ? DEPOSITS : []).map((amount, i) => ({
        id: level * DEPOSITS.length + i + 1,
        experience: pointsFor(amount, level).toFixed(),
        rechargeAmountBase: String(amount),
      })),
      vipProgressExperienceRewardVOList: level === vipLevel ? awards : [],
    })),
  }
}

serve({
  'POST /api/web/vip/experienceProgress': progress,
  'POST /api/web/vip/redeemExperienceAward': (call) =>
    redeem(
      loggedIn(call),
      (call.body as unknown as { wealCode: string }[]).map(({ wealCode }) => wealCode),
    ),

  /**
   * For tests: raises the player who sends the request, or `account`, to the next VIP level. With `experience` he
   * gets that many points instead. With `award` he has to redeem them first.
   */
  'POST /operator/vip': ({ player: own, body: { account, experience, award } }) => {
    const player = account ? findPlayer(account) : own
    if (!player) throw new Refusal(500, 'Whom?')
    const points = experience ?? missingIn(player)
    if (award) grant(player, points)
    else gain(player, points)
    return infoOf(player)
  },
})
