import { accountOf, infoOf } from '../account/accounts'
import { awardsOf, THRESHOLDS } from '../account/vip_levels'
import { type Call, loggedIn, serve } from '../core'

const DEPOSITS = [100, 500, 1_000, 5_000]

function progress(call: Call) {
  const player = loggedIn(call)
  const { vipLevel, experience } = infoOf(player)
  const awards = [...awardsOf(player)].map(([wealCode, award]) => ({
    redeemExperience: String(award),
    vipLevel,
    playerId: player.id,
    wealCode,
  }))
  return {
    currLevel: vipLevel,
    cashFreeType: 1,
    experience,
    baseCurrency: 'USD',
    vipProgressLevelDetailVOList: THRESHOLDS.map((needed, level) => ({
      currLevel: level,
      dayCashTimes: 3 + level,
      experienceMaxAble: String(500 * (level + 1)),
      monthCashLimit: String(1_000 * (level + 1) ** 2),
      needWaterValue: String(needed),
      vipRewardLevelRechargeVOList: DEPOSITS.map((amount, i) => ({
        id: level * DEPOSITS.length + i + 1,
        experience: String((amount * (10 + level)) / 100),
        rechargeAmountBase: String(amount),
      })),
      vipProgressExperienceRewardVOList: level === vipLevel ? awards : [],
    })),
  }
}

serve({
  'POST /api/web/vip/experienceProgress': progress,
  'POST /api/web/vip/redeemExperienceAward': (call) => {
    const player = loggedIn(call)
    const awards = awardsOf(player)
    for (const { wealCode } of call.body as unknown as { wealCode: string }[]) {
      accountOf(player).experience += awards.get(wealCode) ?? 0
      awards.delete(wealCode)
    }
  },
})
