// Settings of the stand-in cashier, with which tests cause refusals, lost answers, maintenance and other rare cases:
//
//   curl localhost:5173/operator/cashier -H 'Content-Type: application/json' -d '{ "refuse": 1 }'
//
// A request changes the settings that it names, and returns all of them:
//
//   refuse    how many of the next orders are refused: deposits, withdrawals, tips, rain
//   lose      how many of the next orders are booked, but answered with an HTTP 500
//   late      how many milliseconds the next answers are delayed: with { "pay/recharge": [3000, 0] }, the second answer
//             comes before the first; the key is any part of the path
//   closed    what is under maintenance: methods and networks ("GCash", "TRX"), currencies ("THB"), or all
//             withdrawals of a kind ("fiat", "crypto")
//   barred    what no account may do: "deposits", "withdrawals"
//   code      "email" or "mobile": every withdrawal and tip needs a one-time code; null: only some withdrawals do
//   puzzle    an e-mail address or phone number whose next code needs a solved puzzle
//   identity  "anew": all players have to be checked again; "fails": the check fails; null: it succeeds
//   fees      "count": some withdrawals a day are free; "amount": a certain amount a month is free
//   review    how many milliseconds after an order it is settled; null: only by hand, at /operator/payee
//   giveBack  how many of the next withdrawals fail their review, so that the money is returned
import { accountOf } from '../account/accounts'
import { demandPuzzle } from '../account/captcha'
import { type Call, Refusal, serve } from '../core'
import { allPlayers } from '../players'

export const settings = {
  refuse: 0,
  lose: 0,
  late: {} as Record<string, number[]>,
  closed: [] as string[],
  barred: [] as string[],
  code: null as 'email' | 'mobile' | null,
  identity: null as 'fails' | null,
  fees: 'count' as 'count' | 'amount',
  review: 20_000 as number | null,
  giveBack: 0,
}

export const isClosed = (...names: string[]) => names.some((name) => settings.closed.includes(name))

/** Books an order, unless the settings want it refused or its answer lost. */
export function takeOrder<T>(book: () => T): T {
  if (settings.refuse > 0) {
    settings.refuse--
    throw new Refusal(500, 'The cashier cannot take this order now. Nothing was booked, please try again.')
  }
  const answer = book()
  if (settings.lose > 0) {
    settings.lose--
    throw new Error('The order is booked, and its answer gets lost')
  }
  return answer
}

/** Runs `work` after the time that a review takes; never if orders are settled by hand. */
export function later(work: () => void) {
  if (settings.review !== null) setTimeout(work, settings.review).unref()
}

type Answers = Parameters<typeof serve>[0]

/** Like `serve`, but the setting `late` can delay the answers. */
export function serveWithDelays(answers: Answers) {
  const delayed = Object.entries(answers).map(([route, answer]): [string, Answers[string]] => [
    route,
    async (call: Call) => {
      try {
        return await answer(call)
      } finally {
        const key = Object.keys(settings.late).find((part) => route.includes(part))
        const wait = key && settings.late[key]!.shift()
        if (wait) await new Promise((done) => setTimeout(done, wait))
      }
    },
  ])
  serve(Object.fromEntries(delayed))
}

serve({
  'POST /operator/cashier': ({ body: { puzzle, ...changes } }) => {
    if (puzzle) demandPuzzle(puzzle)
    if (changes.identity === 'anew') {
      changes.identity = null
      for (const player of allPlayers()) {
        player.more.payerChecked = false
        accountOf(player).kyc = {}
      }
    }
    return Object.assign(settings, changes)
  },
})
