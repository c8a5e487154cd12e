/*
 * Plays the other side of the cashier, where money arrives and payouts are decided. `waiting`
 * gathers the open orders of all players afresh on each call and gives each a `settle` function,
 * so `act` can close a deposit or a withdrawal without knowing which it has. Coins go another way,
 * through `receiveCoins`, because they arrive at an address and not for an order. `act` ends by
 * drawing `counter` again, which shows what is left.
 */
import QRCode from 'qrcode'
import { type Call, Page, Refusal, serve } from '../core'
import { isCrypto } from '../money'
import { allPlayers, type Player } from '../players'
import { addresses, depositsOf, receiveCoins, settleDeposit } from '../wallet/deposits'
import { openWithdrawals } from '../wallet/fees'
import { pictureOf, methodName } from '../wallet/methods'
import { settleWithdrawal } from '../wallet/withdrawals'
import { page } from '../web_page'
import { PAPER, shownAmount } from './cashier'

const STYLE = `${PAPER}body{place-content:start center;padding:24px 0;gap:14px}main{padding:18px;text-align:start}h1{font-size:20px}
form{display:grid;grid-template-columns:40px 1fr auto auto;gap:8px 10px;align-items:center;margin-top:14px}form img{width:40px;height:40px}
form button,form button+button{width:auto;margin:0;padding:9px 12px;font-size:14px}input{width:74px;padding:8px;border:1px solid #c9d1da;border-radius:10px;font:inherit}
b{display:block}span{overflow:hidden;font-size:13px;color:#64707f;text-overflow:ellipsis;white-space:nowrap}`

/**
 * Deposits count as waiting while their `status` is 2; for withdrawals `openWithdrawals` decides.
 */
const waiting = () =>
  allPlayers().flatMap((player) => [
    ...depositsOf(player)
      .filter(({ status }) => status === 2)
      .map((deposit) => ({
        order: deposit,
        player,
        isIncoming: true,
        // Holds on to the player and the deposit, because the form sends back nothing but an order
        // number.
        settle: (isPaid: boolean) => settleDeposit(player, deposit, isPaid),
      })),
    ...openWithdrawals(player).map((withdrawal) => ({
      order: withdrawal,
      player,
      isIncoming: false,
      settle: (isPaid: boolean) => settleWithdrawal(player, withdrawal, isPaid),
    })),
  ])

const nameOf = ({ username }: Player) => username.replaceAll('<', '&lt;')
/**
 * Coins are shown as they are with their code, so '25' in USDT reads `25 USDT`. Other currencies
 * get the cashier's own format.
 */
const amountOf = (amount: string, currency: string) =>
  isCrypto(currency) ? `${amount} ${currency}` : shownAmount(amount, currency)

/**
 * A page for settling orders by hand, which would otherwise be settled after a while: bank transfers and coins from
 * players, and withdrawals under review.
 */
function counter() {
  // Both buttons are called `paid`, and a browser sends only the one that was pressed: "1" to
  // settle the order, an empty value to refuse it.
  const rows = (isIncoming: boolean) =>
    waiting()
      .filter((one) => one.isIncoming === isIncoming)
      .map(
        ({ order: { orderNumber, amount, currency, method }, player }) =>
          `<form method="post"><img src="${pictureOf(method)}" alt=""><span><b>${amountOf(amount, currency)}</b>${methodName(method)}<br>${nameOf(player)}, ${orderNumber}</span>
<input type="hidden" name="order" value="${orderNumber}"><button name="paid" value="1">${isIncoming ? 'Transfer' : 'Pay out'}</button><button name="paid" value="">Refuse</button></form>`,
      )
  // There is one form for each address handed out, with the amount typed in by hand, since no
  // order says how much will come.
  const purses = [...addresses].map(
    ([address, { channel, player }]) =>
      `<form method="post"><img src="${pictureOf(channel.method)}" alt=""><span><b>${channel.currency}</b>${nameOf(player)}<br>${address}</span>
<input type="hidden" name="address" value="${address}"><input name="amount" inputmode="decimal" aria-label="Amount" required><button>Send</button></form>`,
  )
  const part = (title: string, lines: string[]) =>
    `<main><h1>${title}</h1>${lines.join('') || '<p>Nothing is waiting.</p>'}</main>`
  return page(
    'Kelvo Services Inc.',
    STYLE,
    part('Transfers to Kelvo', rows(true)) +
      part('Coins to Kelvo', purses) +
      part('Withdrawals under review', rows(false)),
    { lasts: 0 },
  )
}

function act({ body }: Call) {
  if (body.address) receiveCoins(body.address, body.amount)
  else {
    // Looks the order up again, as it may have been settled by itself or in another tab since the
    // page was drawn. It is then no longer in the list, and the answer is 404 instead of a second
    // settlement.
    const found = waiting().find(({ order }) => order.orderNumber === body.order)
    if (!found) throw new Refusal(404, 'This order is not waiting')
    // Turns the button's value into a boolean: "1" gives true, the empty value gives false.
    found.settle(!!body.paid)
  }
  return counter()
}

serve({
  'GET /operator/payee': counter,
  'POST /operator/payee': act,
  'GET /operator/payee.svg': async ({ headers }) => {
    // Uses the host under which this picture was requested, so a phone that scans the code needs
    // to reach the server by that same name. With `localhost` the phone would look for the page on
    // itself.
    const address = `http://${headers.host}/operator/payee`
    return new Page('image/svg+xml', await QRCode.toString(address, { type: 'svg', margin: 2 }))
  },
})
