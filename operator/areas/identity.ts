// The identity check. Level 1 is a form about the player and his document, level 2 are pictures of the document. A
// review takes some seconds. It refuses players under 18, expired documents, and the same picture for both sides. Tests
// can change that:
//
//   POST /operator/identity { "outcome": "fails" }   how the next reviews end: "passes", "fails", "waits" (not at all),
//                                                    or null: by the rules above
//                           { "after": 0 }           how many milliseconds a review takes
//                           { "account": "demo", "level": 2, "outcome": "passes" }   ends a review now
//                           { "account": "demo", "level": 1, "outcome": "fails", "remark": "Please type your full name" }
//                           { "account": "demo", "outcome": "forgotten" }            deletes what was handed in
//
// The payment service for euros and pounds has its own check: see `identity` in the settings of the cashier.
import { accountOf, known } from '../account/accounts'
import { loggedIn, Refusal, serve } from '../core'
import { handInPerson, handInPictures, type Level } from '../identity/papers'
import { showPicture, takePicture } from '../identity/pictures'
import { decide, reviewSettings } from '../identity/review'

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

  /**
   * Decides about a player's papers: `{ "account": "demo", "level": 1, "outcome": "fails", "remark": "…" }`. Without an
   * account, changes how reviews end from now on.
   */
  'POST /operator/identity': ({ body: { account, level, remark, ...changes } }) => {
    if (!account) return Object.assign(reviewSettings, changes)
    const player = known(account)
    const { kyc } = accountOf(player)
    if (changes.outcome === 'forgotten') return (accountOf(player).kyc = {})
    if (!kyc[levelFrom(level)]) throw new Refusal(500, 'Nothing has been handed in')
    const fails = changes.outcome === 'fails'
    decide(player, levelFrom(level), fails ? (remark ?? 'Please check your details') : null)
    return kyc
  },
})
