/*
 * Takes in a player's papers for the two levels of the identity check: personal data first, then
 * pictures of a document. Each level checks its form and throws a `Refusal` at the first problem.
 * What passes goes through `file`, which stores it in the player's account as under review and
 * starts that review. Level 2 depends on the state of level 1, so the levels have to be handed in
 * in order.
 */
import { isValidPhoneNumber } from 'libphonenumber-js'
import { accountOf, findPlayer } from '../account/accounts'
import { type Call, loggedIn, Refusal } from '../core'
import { COUNTRIES } from '../countries'
import type { Player } from '../players'
import { timeText } from '../records'
import { dayFrom } from './days'
import { pictureAt } from './pictures'
import { startReview } from './review'

export type Level = 1 | 2

/** What a player has handed in for one level of the identity check. */
export interface Papers extends Record<string, unknown> {
  /** 0 under review, 1 accepted, 2 refused. */
  auditStatus: 0 | 1 | 2
  /**
   * The reason for a refusal, otherwise `null`.
   */
  remark: string | null
}

/**
 * The fields required for level 1. Their order decides which one is named first when several are
 * missing.
 */
const PERSON =
  'firstName lastName birthDate country residentialAddress city postalCode email mobile mobileArea typeCode idNumber idValidTimeStart idValidTimeEnd'.split(
    ' ',
  )

const DOCUMENTS = 8
let nextId = 7001

/**
 * The form is spread first, so that the fields set here win over any of the same name in it.
 */
function file(player: Player, level: Level, form: Record<string, unknown>) {
  const papers: Papers = {
    ...form,
    id: nextId++,
    level,
    playerId: player.id,
    username: player.username,
    registerType: accountOf(player).accountType,
    createTime: timeText(Date.now()),
    auditStatus: 0,
    remark: null,
  }
  // The account and the review must hold the same object. When its time is up, the review compares
  // the two and does nothing if newer papers have taken their place.
  accountOf(player).kyc[level] = papers
  startReview(player, level, papers)
}

/**
 * Accepts whole numbers from 1 to `DOCUMENTS`. The text "3" is refused, because `Number.isInteger`
 * is false for strings.
 */
function checkDocument({ typeCode }: Record<string, unknown>) {
  if (!(Number.isInteger(typeCode) && Number(typeCode) >= 1 && Number(typeCode) <= DOCUMENTS))
    throw new Refusal(500, 'Please choose a type of document')
}

function checkPhone(player: Player, { mobile, mobileArea }: Record<string, any>) {
  // The plus sign is added here, so `mobileArea` has to come without one.
  if (!isValidPhoneNumber(`+${mobileArea}${mobile}`)) throw new Refusal(10010509, 'This is no phone number')
  // A number is fine if nobody has it or if it is the player's own.
  if (![null, player].includes(findPlayer(mobile, mobileArea)))
    throw new Refusal(10010509, 'This phone number belongs to another player')
}

export function handInPerson(call: Call) {
  const player = loggedIn(call)
  // Copies only the listed fields; anything else in the body is dropped.
  const form = Object.fromEntries(PERSON.map((name) => [name, call.body[name]]))
  // Text made of spaces counts as missing, but the number 0 doesn't.
  const missing = PERSON.find((name) => !String(form[name] ?? '').trim())
  if (missing) throw new Refusal(500, `Please fill in everything: ${missing} is missing`)
  // The app may show these values with asterisks in the middle, but has to send them in full.
  const hidden = ['email', 'mobile', 'idNumber'].find((name) => String(form[name]).includes('*'))
  if (hidden === 'mobile') throw new Refusal(10010509, 'Please enter the whole phone number')
  if (hidden) throw new Refusal(500, `Please enter the whole ${hidden}`)

  checkDocument(form)
  if (!COUNTRIES.some(({ areaCode }) => areaCode === form.country))
    throw new Refusal(500, 'This site does not serve your country')
  const [born, from, until] = [form.birthDate, form.idValidTimeStart, form.idValidTimeEnd].map(dayFrom)
  // A document has to be valid for at least a day, as equal dates are refused. Age and expiry
  // aren't checked here but in the review, which relies on these dates being readable.
  if (!born || !from || !until || from >= until) throw new Refusal(500, 'Please check the dates')
  checkPhone(player, form)
  file(player, 1, form)
}

export function handInPictures(call: Call) {
  const player = loggedIn(call)
  const { typeCode, frontProof, backProof } = call.body
  const { 1: person, 2: earlier } = accountOf(player).kyc
  // Level 1 needn't be accepted yet: papers still under review are enough.
  if (!person || person.auditStatus === 2) throw new Refusal(500, 'Please complete level 1 first')
  // New pictures are taken only after a refusal, not while the earlier ones are under review or
  // accepted.
  if (earlier && earlier.auditStatus !== 2) throw new Refusal(500, 'We have your pictures already')
  checkDocument({ typeCode })
  // `pictureAt` also returns `null` for a picture that another player uploaded, so an address
  // alone isn't enough.
  if (!pictureAt(frontProof, player) || !pictureAt(backProof, player))
    throw new Refusal(500, 'Please upload pictures of both sides')
  file(player, 2, { typeCode, frontProof, backProof })
}
