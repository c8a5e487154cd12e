// What people at a desk and flows switch at the cashier, to come by the roads that are seldom taken:
//
//   curl localhost:5173/operator/cashier -H 'Content-Type: application/json' -d '{ "refuse": 1 }'
//
// A request changes what it names and answers with all settings. They are:
//
//   refuse    so many of the next orders are refused: deposits, withdrawals, tips, rain
//   lose      so many of the next orders are booked, but their answers never reach the phone
//   late      milliseconds that answers wait, one after the other: { "pay/recharge": [3000, 0] } lets the second
//             answer overtake the first; the key is any part of the path
//   closed    what is under maintenance: methods and networks ("GCash", "TRX"), currencies ("THB"), or all
//             withdrawals of a kind ("fiat", "crypto")
//   barred    what no account may do: "deposits", "withdrawals"
//   code      "email" or "mobile": every withdrawal and tip needs a one-time code; null: only where it always does
//   puzzle    an e-mail address or phone number whose next code needs a solved puzzle
//   identity  "anew": whoever was checked has to be checked again; "fails": the check goes wrong; null: it passes
//   fees      "count": some withdrawals a day are free; "amount": an amount a month is
//   review    milliseconds until the back office settles an order by itself; null: only by hand, at /operator/payee
//   giveBack  so many of the next withdrawals fail their review, and the money goes back
import { accountOf } from '../account/accounts'
import { demandPuzzle } from '../account/captcha'
import { type Call, Refusal, serve } from '../core'
import { allPlayers } from '../players'

export const desk = {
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

export const isClosed = (...names: string[]) => names.some((name) => desk.closed.includes(name))

/** Takes on an order, unless the desk has been told otherwise. */
export function takeOrder<T>(book: () => T): T {
  if (desk.refuse > 0) {
    desk.refuse--
    throw new Refusal(500, 'The cashier cannot take this order now. Nothing was booked, please try again.')
  }
  const answer = book()
  if (desk.lose > 0) {
    desk.lose--
    throw new Error('The order is booked, and its answer gets lost')
  }
  return answer
}

/** The back office takes its time. */
export function later(work: () => void) {
  if (desk.review !== null) setTimeout(work, desk.review).unref()
}

type Answers = Parameters<typeof serve>[0]

/** Like `serve`, for answers that the desk can hold back. */
export function serveAtDesk(answers: Answers) {
  const held = Object.entries(answers).map(([route, answer]): [string, Answers[string]] => [
    route,
    async (call: Call) => {
      try {
        return await answer(call)
      } finally {
        const key = Object.keys(desk.late).find((part) => route.includes(part))
        const wait = key && desk.late[key]!.shift()
        if (wait) await new Promise((done) => setTimeout(done, wait))
      }
    },
  ])
  serve(Object.fromEntries(held))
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
    return Object.assign(desk, changes)
  },
})
