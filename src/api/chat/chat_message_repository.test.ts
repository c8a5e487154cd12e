/*
 * Runs the chat repositories against a test operator and checks both the requests they send and
 * the state they leave behind. One login in `beforeAll` serves all the tests, which share the
 * player, his balance and the global room. The `operator/` paths make things happen that the
 * player can't do himself, such as another player's GIF or a mute. Most results are therefore read
 * back with a second call instead of being taken from the first answer.
 */
import { Decimal } from 'decimal.js'
import { beforeAll, expect, test } from 'vitest'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { UserRepository } from '@/api/account/user_repository'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { useOperator } from '@/network/test_operator'
import { settings } from '@/platform/settings'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { ChatMessageRepository as Chat } from './chat_message_repository'
import { MessageType } from './chat_message_bean'
import { ChatReportRepository } from './chat_report_repository'
import { ChatShortcutRequest } from './chat_shortcut_request'
import { GifRepository } from './gif_repository'

const sent = useOperator()
/**
 * The id of the room named "Global", as the search below shows. The player can write there but
 * doesn't manage it.
 */
const GLOBAL = 999999

async function tool(path: string, body: object = {}) {
  const answer = await fetch(`${settings.server}/operator/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
  // Unwraps the `data` field of the operator's answer.
  return (await answer.json()).data
}

// The user must be in the session before any test runs, because `say` and the rain take the
// player's id from there.
beforeAll(async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
  await Chat.getLastMessageList(GLOBAL)
  await tool('chat', { pace: 0 })
})

const any = expect.any(String)
const say = (text: string, room = GLOBAL) => Chat.sendTextMessage(text, room, session.user.id, 10)

// Each row holds a path, the exact body, the call and the expected answer. The calls are wrapped
// in functions because the table is built before the login in `beforeAll`.
test.each<[path: string, body: string, call: () => Promise<unknown>, answer: unknown]>([
  [
    'chatChannel/list',
    '{"current":"1","size":"20","tid":"10","tagId":14}',
    () => Chat.chatChannelList('10', 14),
    {
      records: [
        { name: 'Crash Pilots', subscribed: true, lastMsg: { data: { message: any } } },
        { name: 'Turma do Pix', type: 2, tagId: 14 },
      ],
    },
  ],
  [
    'chatChannel/list',
    '{"current":"1","size":"20","tid":"10","search":"999999","gameName":null,"channelId":null,"tagId":null}',
    () => Chat.chatChannelListSearch('10', '999999'),
    { records: [{ name: 'Global' }] },
  ],
  ['chatChannel/strategyStatus', '', Chat.getStrategyStatus, [{ strategyType: 5 }, {}, {}, {}]],
  [
    'game/getGameInfoPage',
    '{"current":1,"size":20,"tagType":1,"type":1,"tagSlugs":["crash"]}',
    () => Chat.getGameInfoByMerchantId([], ['crash']),
    { records: expect.arrayContaining([expect.objectContaining({ slug: any })]) },
  ],
  [
    'game/getGameInfoPage',
    '{"tagSlugs":"crash","type":1}',
    () => Chat.getGameInfoByMerchantIdCreate('crash'),
    { records: expect.arrayContaining([expect.objectContaining({ slug: any })]) },
  ],
  ['chatChannel/translate/language', '', Chat.getTranslateLanguageList, { 0: { status: 1 } }],
  [
    'chatChannel/translate',
    '{"text":"@Mia_Torres Obrigado! 🍀","targetLanguage":"th"}',
    () => Chat.translateLanguage('@Mia_Torres Obrigado! 🍀', 'th'),
    '@Mia_Torres ขอบคุณ! 🍀',
  ],
  ['chatChannel/chatCmd/list', '{"channelId":"7"}', () => ChatShortcutRequest.fetchChatCmdList('7'), {}],
])('%s %s', async (path, body, call, answer) => {
  const result = await call()
  const { call: asked, body: posted } = sent.at(-1)!
  // The body is compared as text, so the order of the keys matters, and so does the difference
  // between "1" and 1.
  expect([asked, posted]).toEqual([`POST /api/web/${path}`, body])
  // An object needs to match only in the fields listed, though a list must also have the same
  // length. The translation is compared in full: the mentioned name and the emoji must survive it.
  if (typeof answer === 'object') expect(result).toMatchObject(answer as object)
  else expect(result).toBe(answer)
})

test('a message shows in its room only, can be reported once, and is hidden from players who ignore its author', async () => {
  // Sends the same message twice, as a browser may do. It must appear only once.
  await Promise.all([0, 1].map(() => say('  Anyone here? ')))
  // The list starts with the newest message. If the message had been stored twice, the first two
  // entries would have the same text.
  const [newest, before] = await Chat.getLastMessageList(GLOBAL)
  expect(before!.text).not.toBe(newest!.text)
  expect(newest).toMatchObject({ text: 'Anyone here?', user: { playerId: String(session.user.id) } })
  const [other] = (await Chat.chatChannelListSearch('10', 'Fishing')).records!
  expect((await Chat.getLastMessageList(other!.id!)).some(({ text }) => text === newest!.text)).toBe(false)

  await tool('chat/happen', { event: 'gif' })
  // Looks for the latest GIF, not for the latest message: other players may have written something in the meantime.
  const newestGif = async () =>
    (await Chat.getLastMessageList(GLOBAL)).find(({ messageType }) => messageType === MessageType.gif)
  const gif = await newestGif()
  const { id, channelsId } = gif!.payload!
  const report = { channelsId: String(channelsId), msgId: String(id), tid: 10, violationType: '1,0' }
  await ChatReportRepository.report(report)
  // The id is passed in as text but must be posted as a bare number with the same digits.
  // Converting it with `Number` could change an id above 2^53.
  expect(sent.at(-1)!.body).toContain(`"msgId":${String(id)},`)
  // The list is fetched again because `gif` still holds the state from before the report.
  expect((await newestGif())!.payload!.msgReport).toBe(1)

  const speaker = gif!.user!.playerUsername!
  const isHeard = async () =>
    (await Chat.getLastMessageList(GLOBAL)).some(({ user }) => user!.playerUsername === speaker)
  // Ignoring in lower case and undoing it in upper case shows that the case of a name doesn't
  // matter.
  await Chat.chatIgnore(speaker.toLowerCase())
  expect([await Chat.checkIgnore(speaker), await isHeard()]).toEqual([true, false])
  await Chat.chatUnIgnore(speaker.toUpperCase())
  expect([await Chat.checkIgnore(speaker), await isHeard()]).toEqual([false, true])
})

test('a player manages the channel that he has created, and can mute others there', async () => {
  const left = await Chat.getRemainChannelCount()
  const [game] = (await Chat.getGameInfoByMerchantIdCreate('fishing')).records!
  expect(await Chat.getTagSlugByGameIds([String(game!.baseId)])).toContain('fishing')
  const room = await Chat.createChatChannel('Quiet Water', game!.baseId!, 16)
  expect(await Chat.getRemainChannelCount()).toBe(left - 1)
  // Creating a channel also subscribes the player to it.
  expect((await Chat.subscribeChannelList()).records!.some(({ id }) => id === room)).toBe(true)
  // The name differs from the first only in its capitals and still counts as taken.
  await expect(Chat.createChatChannel('quiet water', game!.baseId!, 16)).rejects.toThrow('already')

  const { timeTypes } = await Chat.getChatManager(room)
  expect(timeTypes).toContain('1')
  // `createBy` is null here because the player is no manager of this room, which is also why the
  // mute in it is rejected below.
  expect((await Chat.getChatManager(GLOBAL)).createBy).toBe(null)
  const id = await ChatShortcutRequest.findByUsername('kuyabenjo')
  await Chat.chatMute(id, 'Too loud', room, 2)
  // The duration code 2 gives a mute of 3600, and unmuting brings it back to 0.
  expect(await PersonalCenterRepository.playerMuteEndTime(room, 'KuyaBenjo')).toBe(3600)
  await Chat.chatUnMute(id, 'Fine again', room)
  expect(await PersonalCenterRepository.playerMuteEndTime(room, 'KuyaBenjo')).toBe(0)
  await expect(Chat.chatMute(id, 'Not my room', GLOBAL, 2)).rejects.toThrow('manage')

  // The mute names the new channel, not the global room, where the next test gives away money.
  await tool('chat/mute', { username: 'LuckyMara', channelId: room })
  await expect(say('Hello?', room)).rejects.toMatchObject({ code: 10021002 })
})

test('a rain is booked once, and its shares add up to what it cost', async () => {
  const balance = async () =>
    new Decimal((await WalletRepository.getWalletInfo()).find(({ currency }) => currency === 'PHP')!.wallet!)
  const rain = {
    currency: 'PHP',
    money: '100',
    peopleTotal: 7,
    playerId: String(session.user.id),
    roomId: GLOBAL,
  }
  const before = await balance()
  await Chat.sendMoneyRainCheck(rain)
  // The check alone must not cost anything.
  expect(await balance()).toEqual(before)
  const { email } = await WalletRepository.accountInfo()
  await Chat.sendRedMoneyEmail(email!)
  // The wrong code must not cost anything either: `before` isn't read again, so a charge here
  // would upset the sum at the end.
  await expect(Chat.sendMoneyRain(rain, { emailCode: 'x' })).rejects.toMatchObject({ code: 10010010 })
  const { data: emailCode } = await (await fetch(`${settings.server}/operator/codes?account=${email}`)).json()
  // Sends the same request twice, as a phone does if it gets no response. The money must be given away only once.
  await Promise.all([0, 1].map(() => Chat.sendMoneyRain(rain, { emailCode })))

  const cards = (await Chat.getLastMessageList(GLOBAL)).filter(
    ({ messageType, user }) => messageType === MessageType.rain && user!.playerId === String(session.user.id),
  )
  // Two identical requests were sent, so a second card would mean that the rain was booked twice.
  expect(cards).toHaveLength(1)
  expect(cards[0]!.payload!.data!.receivePlayers).toHaveLength(7)
  const { records } = await WalletRepository.tips(1, 2, false)
  const detail = await WalletRepository.moneyRainDetail(records![0]!.orderNo!)
  const shares = detail.receiveRecord!.map(({ amount }) => amount!)
  // 100 can't be divided evenly by 7 in decimals, so equal rounded shares could miss the total.
  // `Decimal` compares the sum with the money that left the wallet without floating-point errors.
  expect(before.minus(await balance())).toEqual(Decimal.sum(...shares))
  expect(shares).toHaveLength(7)
})

test('GIFs are found by words, and their pictures move', async () => {
  // Searches and pictures both go to the test operator, so no public GIF service is needed.
  settings.gifService = settings.gifMedia = `${settings.server}/api/gifs`
  const [gif] = await GifRepository.search('good luck')
  const { address, width } = gif!.preview
  expect([gif!.title, width]).toEqual(['Rolling dice', 200])
  const picture = Buffer.from(await (await fetch(address)).arrayBuffer())
  // An animated WebP file contains a chunk marked `ANIM`; a still picture doesn't have one.
  expect(picture.includes('ANIM')).toBe(true)
})
