// The identity check: level 1 is the person and the document, level 2 pictures of the document. A review takes some
// seconds. It refuses players under 18, documents that have expired and the same picture for both sides; people at a
// desk and flows decide otherwise:
//
//   POST /operator/identity { "outcome": "fails" }   what becomes of the next papers: "passes", "fails", "waits", or
//                                                    null: what they deserve
//                           { "after": 0 }           how many milliseconds a review takes
//                           { "account": "demo", "level": 2, "outcome": "passes" }   decides what lies there now
//                           { "account": "demo", "level": 1, "outcome": "fails", "remark": "Please type your full name" }
//                           { "account": "demo", "outcome": "forgotten" }            as if nothing had been handed in
//
// What the payment service of euros and pounds knows of a player is up to the cashier.
import { accountOf, known } from '../account/accounts'
import { loggedIn, Refusal, serve } from '../core'
import { handInPerson, handInPictures, type Level } from '../identity/papers'
import { showPicture, takePicture } from '../identity/pictures'
import { decide, orders } from '../identity/review'

const levelFrom = (sent: unknown): Level => {
  const level = Number(sent)
  if (level !== 1 && level !== 2) throw new Refusal(500, 'There are the levels 1 and 2')
  return level
}

serve({
  'GET /api/web/player/getKYC': (call) => accountOf(loggedIn(call)).kyc[levelFrom(call.query.get('level'))],
  'POST /api/web/player/addKYC1': handInPerson,
  'POST /api/web/player/addKYC2': handInPictures,
  'POST /api/web/hall/uploadImage': takePicture,
  'GET /operator/papers/:id': showPicture,

  'POST /operator/identity': ({ body: { account, level, remark, ...changes } }) => {
    if (!account) return Object.assign(orders, changes)
    const player = known(account)
    const { kyc } = accountOf(player)
    if (changes.outcome === 'forgotten') return (accountOf(player).kyc = {})
    if (!kyc[levelFrom(level)]) throw new Refusal(500, 'Nothing has been handed in')
    const fails = changes.outcome === 'fails'
    decide(player, levelFrom(level), fails ? (remark ?? 'Please check your details') : null)
    return kyc
  },
})
