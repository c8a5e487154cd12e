/*
 * Answers what the app asks about referrals: who joined, what they deposited and bet, and what the
 * player earns from it. Requests about a period start from `teamFigures`, which gives the members
 * as `team` and their activity as `shares`; the handlers then filter the shares, add them up and
 * turn amounts into text. The summary works from `sharesOf` instead. One more route adds a
 * referral with a deposit and bets, so the other figures have something to show.
 */
import { findPlayer } from '../account/accounts'
import { reportActions } from '../bonus/actions'
import { type Call, loggedIn, Refusal, serve } from '../core'
import { textIn } from '../games/tabs'
import { playerById } from '../players'
import { pageOf, timeText, within } from '../records'
import {
  teamFigures,
  betSums,
  byDay,
  deposited,
  depositsIn,
  isA,
  isDeeper,
  sum,
  withdrawn,
} from '../refer/figures'
import { bet, deposit, invite } from '../refer/life'
import { allData, subordinates } from '../refer/member_rows'
import { agentLevelOf, amountText, claim, earned, isPaid, claimable, sharesOf, total } from '../refer/shares'
import {
  AGENT_LEVELS,
  CURRENCY,
  depositBonusOn,
  depositRatio,
  INVITE_BONUS,
  MIN_DEPOSIT,
  namesOf,
  rateOf,
  REBATES,
} from '../refer/terms'

function myData(call: Call) {
  const { team, shares } = teamFigures(call)
  const a = shares.filter(isA)
  // Keeps the shares of team A that hold a first deposit. Both the count and the list of ids below
  // come from it, so they agree.
  const first = a.filter(({ done }) => done.deposits.some(({ isFirst }) => isFirst))
  // Counted among the members, not the shares. The other teams are found by subtraction, so the
  // two parts add up to the whole: with 8 members of whom 3 are in team A, 5 are left.
  const lv1ReferNum = team.filter(isA).length
  return {
    currency: CURRENCY,
    allBonus: amountText(total(shares, ({ inviteBonus, depositBonus }) => inviteBonus + depositBonus)),
    inviteBonus: sum(shares, 'inviteBonus'),
    rechargeBonus: sum(shares, 'depositBonus'),
    ...betSums(shares),
    lv1ExchangeAmount: amountText(withdrawn(a)),
    lv1FirstRechargeNum: first.length,
    lv1RechargeAmount: amountText(deposited(a)),
    lv1RechargeNum: depositsIn(a).length,
    lv1ReferNum,
    subRechargePlayerIds: first.map(({ member }) => member.player.id).join(),
    teamOtherReferNum: team.length - lv1ReferNum,
    teamReferNum: team.length,
  }
}

/** The bonuses for invited friends (`rewardType` 1), or for the deposits of these friends (2). */
function bonuses(call: Call) {
  const { rewardType, subPlayerId, beginTime, endTime } = call.body
  const { player, shares } = teamFigures(call)
  // Any type other than 1 is treated as the bonuses for deposits.
  const isInvite = rewardType === 1
  // Makes one entry for each deposit that earned something. For invitations that is the friend's
  // first deposit, with a fixed bonus; for deposits it is each one of at least `MIN_DEPOSIT`,
  // first or not, with a bonus that depends on its amount and the level. The share is kept beside
  // the deposit, as the rows below need its member and level.
  const found = shares.filter(isA).flatMap((share) =>
    share.done.deposits
      .filter(({ time }) => within(time, beginTime, endTime))
      .filter(({ amount, isFirst }) => (isInvite ? isFirst : amount >= MIN_DEPOSIT))
      .map((made) => ({
        share,
        made,
        bonus: isInvite ? INVITE_BONUS : depositBonusOn(made.amount, share.level),
      })),
  )
  // An empty or missing `subPlayerId` keeps everybody. The request sends the id as text, hence the
  // `String`.
  const wanted = found.filter(({ share }) => !subPlayerId || String(share.member.player.id) === subPlayerId)
  // Puts the newest first, and has to happen before paging so that page 1 holds the latest
  // bonuses.
  wanted.sort((one, other) => other.made.time - one.made.time)
  // Added up before paging, so the total covers everything found and not just the page on show.
  const paid = amountText(total(wanted, ({ bonus }) => bonus))
  const { records, ...page } = pageOf(wanted, call.body)
  return {
    ...page,
    records: records.map(({ share, made: { time, amount }, bonus }) => ({
      id: `${share.member.player.id}-${time}`,
      createTime: timeText(time),
      currency: CURRENCY,
      depositAmount: amountText(amount),
      ratio: isInvite ? null : depositRatio(share.level),
      rewardAmount: amountText(bonus),
      rewardStatus: isPaid(player, share) ? 2 : 1,
      rewardType,
      subPlayerId: share.member.player.id,
    })),
    currency: CURRENCY,
    ...(isInvite
      ? { totalInviteBonus: paid, totalInviteMembers: wanted.length }
      : {
          totalDepositBonus: paid,
          totalDepositAmounts: amountText(total(wanted, ({ made }) => made.amount)),
        }),
  }
}

/** The members who have bet on a day: those of team A, or those of the teams below it. */
function betsOf({ body, ...call }: Call) {
  // Makes the day both the beginning and the end of the period, so the shares are those of that
  // day alone. The caller's own body stays unchanged, and paging still reads from it.
  const { shares } = teamFigures({ ...call, body: { beginTime: body.day, endTime: body.day } })
  return shares.filter(body.isTeamA ? isA : isDeeper).filter(({ bet }) => bet)
}

/** One row for each member and each kind of game. */
function commissions(call: Call) {
  const shares = betsOf(call).filter(({ commission }) => commission)
  // `REBATES`, a share's `commissions` and its `done.bets` are lists in the same order, so one
  // index `i` joins a kind of game with its bets and earnings. A member who earned from two kinds
  // gets two rows.
  const rows = shares.flatMap(({ member, tier, level, done, commissions: earnedBy }) =>
    REBATES.flatMap((rebate, i) => {
      // An empty list leaves no row behind in `flatMap`, so kinds of games without earnings are
      // missing from the answer, not shown as zero.
      if (!earnedBy[i]) return []
      return {
        uid: member.player.id,
        level: tier,
        betAmount: amountText(done.bets[i]!),
        betCommission: amountText(earnedBy[i]),
        contributeNum: 1,
        ratio: String(rateOf(i, tier, level)),
        rebateTypeId: rebate.id,
        rebateTypeName: textIn(namesOf(rebate), call.headers.language),
        areaCurrency: CURRENCY,
      }
    }),
  )
  // Counts the members and not the rows: two members with three rows between them give 2.
  const summaryData = { betCommissionContributeNum: shares.length, currency: CURRENCY }
  return { ...pageOf(rows, call.body), summaryData }
}

/**
 * Levels count from 1, so the first entry of `AGENT_LEVELS` is where level 1 begins.
 */
const levels = AGENT_LEVELS.map((from, i) => ({ from, level: i + 1 }))

/**
 * Lays the same rates out twice: by level with the highest rate among the kinds of games, and by
 * kind of game with a rate for each level. The second argument of `rateOf` is the tier, from 1 for
 * `subRatio` to 4 for `fourRatio`; `maxRatio` looks at tier 1 only.
 */
const ratios = (call: Call) => ({
  id: 1,
  tid: 10,
  channelIds: '1000',
  currency: CURRENCY,
  levelList: levels.map(({ from, level }) => ({
    level,
    configAgentId: level,
    allSubBetAmount: String(from),
    maxRatio: String(Math.max(...REBATES.map((_, i) => rateOf(i, 1, level)))),
  })),
  rebateList: REBATES.map((rebate, i) => ({
    sort: i + 1,
    rebateTypeId: rebate.id,
    rebateTypeName: textIn(namesOf(rebate), call.headers.language),
    list: levels.map(({ level }) => ({
      level,
      configAgentId: level,
      rebateTypeId: rebate.id,
      subRatio: String(rateOf(i, 1, level)),
      otherRatio: String(rateOf(i, 2, level)),
      threeRatio: String(rateOf(i, 3, level)),
      fourRatio: String(rateOf(i, 4, level)),
    })),
  })),
})

const PATH = '/api/web/inviteAndBetCommission'

serve({
  [`POST ${PATH}/summary`]: (call) => {
    const player = loggedIn(call)
    reportActions()
    // Taken without a period from the request, unlike the figures in `myData`, so the level and
    // the sum of bets do not change with the dates chosen in the app.
    const shares = sharesOf(player)
    return {
      currency: CURRENCY,
      avaliableTotalBonus: amountText(earned(claimable(player))),
      agentLevel: agentLevelOf(shares),
      allSubBetAmount: sum(shares, 'bet'),
    }
  },
  [`POST ${PATH}/receive`]: (call) => claim(loggedIn(call)),
  // Reads nothing from the request, since these terms are the same for every player.
  [`POST ${PATH}/inviteAndDepositBonusConfig`]: () => ({
    currency: CURRENCY,
    showCurrency: CURRENCY,
    minAmount: amountText(MIN_DEPOSIT),
    rewardAmount: amountText(INVITE_BONUS),
    rewardConfigList: levels.map(({ level }) => ({ level, ratio: String(depositRatio(level)) })),
  }),
  [`POST ${PATH}/getReferFourRatio`]: ratios,

  [`POST ${PATH}/myData`]: myData,
  [`POST ${PATH}/allData`]: allData,
  [`POST ${PATH}/listInviteAndDepositBonusDetails`]: bonuses,
  [`POST ${PATH}/subordinateData`]: subordinates,
  [`POST ${PATH}/commissionSummaryData`]: (call) => {
    const { shares } = teamFigures(call)
    // Days on which nobody bet get no row. The summary below is taken from all shares, so it
    // covers the whole period whichever page is asked for.
    const rows = byDay(shares.filter(({ bet }) => bet)).map(([day, own]) => ({ day, ...betSums(own) }))
    return { ...pageOf(rows, call.body), summaryData: { currency: CURRENCY, ...betSums(shares) } }
  },
  [`POST ${PATH}/listBonusRecords`]: (call) => {
    const { shares } = teamFigures(call)
    // Drops the days that earned nothing before paging, so they take up no room on a page. The
    // totals at the end still come from all shares.
    const days = byDay(shares).filter(([, own]) => earned(own))
    return {
      currency: CURRENCY,
      dayBonusDetailList: pageOf(days, call.body).records.map(([day, own]) => ({
        currency: CURRENCY,
        day,
        commission: sum(own, 'commission'),
        depositBonus: sum(own, 'depositBonus'),
        inviteBonus: sum(own, 'inviteBonus'),
      })),
      totalCommission: sum(shares, 'commission'),
      totalDepositBonus: sum(shares, 'depositBonus'),
      totalInviteBonus: sum(shares, 'inviteBonus'),
    }
  },
  [`POST ${PATH}/betAmountData`]: (call) => {
    // The shares come from a single day, so `bet` and `winLoss` are that day's figures for the
    // member.
    const rows = betsOf(call).map(({ member, bet, done }) => ({
      uid: member.player.id,
      betAmount: amountText(bet),
      winLoss: amountText(done.winLoss),
      areaCurrency: CURRENCY,
    }))
    return { ...pageOf(rows, call.body), summaryData: { currency: CURRENCY } }
  },
  [`POST ${PATH}/betCommissionData`]: commissions,

  // For tests and for trying things by hand

  /**
   * Adds a referral to the player who sends the request, to `account`, or to the team member `below`. The new player
   * can deposit and bet at once, in pesos: `{ "account": "demo", "deposit": 1000, "bet": 250 }`.
   */
  'POST /operator/subordinate': ({ player, body }) => {
    // `below` goes before `account`, and `account` before the sender. The first one given decides:
    // an id or a name that finds nobody leads to the refusal below and not to the next choice.
    const parent = body.below ? playerById(body.below) : body.account ? findPlayer(body.account) : player
    if (!parent) throw new Refusal(500, 'Whose invitation?')
    const friend = invite(parent, body.name).player
    // The deposit comes before the bet, so the new player has money when he stakes it. Either step
    // is left out if its amount is missing or 0.
    if (body.deposit) deposit(friend, body.deposit)
    if (body.bet) bet(friend, body.bet)
    return { uid: friend.id, username: friend.username }
  },
})
