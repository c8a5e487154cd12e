import { readFile } from 'node:fs/promises'
import { betRow, payoutOf } from '../bets'
import { type Call, loggedIn, Page, serve } from '../core'
import { inLanguages, LANGUAGES, tabs } from '../games/tabs'
import {
  claimReward,
  messageOf,
  messageRow,
  messagesOf,
  noticeRow,
  noticesOf,
  readMessage,
  unread,
} from '../home/inbox'
import { isHigh, latestBets } from '../home/live_bets'
import { popupIcon, popupsFor } from '../home/popups'
import { activities, isOver, poolOf } from '../jackpot/activities'
import { convert, sum } from '../money'
import { balanceChanged } from '../wallet/ledger'
import { push } from '../push'
import { DAY, pageOf, timeText } from '../records'

const NOTICES = [
  'New games arrive every week. Have a look at the New Games tab!|每周都有新游戏上线，快去“新游戏”看看！|हर हफ्ते नए गेम आते हैं। "नए गेम" टैब देखें!|May bagong laro linggo-linggo. Silipin ang Bagong Laro!|Jogos novos toda semana. Confira a aba Jogos Novos!|Game baru hadir tiap minggu. Lihat tab Game Baru!|ألعاب جديدة كل أسبوع. ألقِ نظرة على الألعاب الجديدة!|Juegos nuevos cada semana. ¡Mira la pestaña Juegos Nuevos!|Trò chơi mới mỗi tuần. Xem ngay mục Trò chơi mới!|เกมใหม่ทุกสัปดาห์ ดูได้ที่แท็บเกมใหม่!|ហ្គេមថ្មីរាល់សប្តាហ៍។ មើលផ្ទាំងហ្គេមថ្មី!',
  'Deposits and withdrawals run day and night, and so does live support.|存款、提款与在线客服全天候服务。|जमा, निकासी और लाइव सहायता दिन-रात चालू हैं।|Bukas araw at gabi ang deposito, withdrawal at live support.|Depósitos, saques e suporte ao vivo funcionam dia e noite.|Deposit, penarikan, dan bantuan langsung buka siang malam.|الإيداع والسحب والدعم المباشر متاحة ليلًا ونهارًا.|Depósitos, retiros y soporte en vivo, día y noche.|Nạp, rút tiền và hỗ trợ trực tuyến hoạt động ngày đêm.|ฝาก ถอน และแชตสดเปิดตลอดวันตลอดคืน|ការដាក់ ដកប្រាក់ និងជំនួយផ្ទាល់ ដំណើរការទាំងយប់ទាំងថ្ងៃ។',
].map(inLanguages)
const WON = inLanguages(
  '{who} just won {what} on {game}. Congratulations!|恭喜 {who} 在 {game} 赢得 {what}！|{who} ने {game} पर {what} जीते। बधाई!|Nanalo si {who} ng {what} sa {game}. Pagbati!|{who} acabou de ganhar {what} em {game}. Parabéns!|{who} baru menang {what} di {game}. Selamat!|ربح {who} للتو {what} في {game}. تهانينا!|{who} acaba de ganar {what} en {game}. ¡Felicidades!|{who} vừa thắng {what} ở {game}. Xin chúc mừng!|{who} เพิ่งชนะ {what} ในเกม {game} ขอแสดงความยินดี!|{who} ទើបឈ្នះ {what} ក្នុង {game}។ សូមអបអរ!',
)

function notices() {
  const wins = latestBets
    .filter((bet) => isHigh(bet) && Number(bet.multiple) > 2)
    .slice(0, 3)
    .map((bet) =>
      WON.map(({ language, text }) => {
        const amount = `${new Intl.NumberFormat('en').format(Number(payoutOf(bet)))} ${bet.currency}`
        const words = text.replace('{who}', bet.player.username).replace('{what}', amount)
        return { language, text: words.replace('{game}', bet.game.name) }
      }),
    )
  return [NOTICES[0]!, ...wins, NOTICES[1]!].map((content, i) => ({
    id: i + 1,
    sort: i,
    tid: 10,
    visibleType: 1,
    content,
    playStartTime: timeText(Date.now() - DAY),
    playEndTime: timeText(Date.now() + DAY),
  }))
}

const banners = ({ headers: { language = 'en' }, player }: Call) =>
  ['welcome', 'jackpot', 'race', 'vip'].map((name, i) => ({
    scene: 1,
    type: 1,
    resourceType: 1,
    resourceTitle: name,
    imageList: [
      {
        img: `/operator/posters/${name}.wide.${String(language)}.svg`,
        url:
          name === 'jackpot'
            ? '/jackpot'
            : `/operator/site/offers/${name}?lang=${String(language)}&currency=${player?.areaCurrency ?? 'PHP'}`,
        sort: i,
        resourceId: 501 + i,
        data: null,
      },
    ],
  }))

function tabMenu({ headers: { language } }: Call) {
  const own = LANGUAGES.find((one) => one === language) ?? 'en'
  return tabs.map(({ id, slug, names, badge, icon }) => ({
    id,
    baseId: id,
    slug,
    icon: `menu:${icon}-normal`,
    isMenu: true,
    lobbyShow: 1,
    tabMenuMinIcon: badge === 'HOT' ? '1' : badge === 'NEW' ? '2' : null,
    displayCycleStartTime: timeText(Date.now() - 3 * DAY),
    displayCycleEndTime: timeText(Date.now() + 3 * DAY),
    isVideoType: slug === 'live-casino',
    displayStyle: 1,
    // The name in the player's language comes first.
    nameList: names
      .toSorted((a, b) => Number(b.language === own) - Number(a.language === own))
      .map((name) => ({ language: name.language, name: name.text })),
    configGameTagBaseVideos:
      slug === 'live-casino'
        ? Array.from({ length: 18 }, (_, i) => ({
            videoSort: i + 1,
            videoType: i % 6 === 3 ? 'merchant' : 'game',
          }))
        : [],
  }))
}

async function menuIcon({ query }: Call) {
  const name = query.get('icons') ?? ''
  const [, icon, state] = /^([a-z\d-]+)-(normal|active)$/.exec(name) ?? []
  const file =
    icon && (await readFile(`node_modules/lucide-static/icons/${icon}.svg`, 'utf8').catch(() => ''))
  if (!file) return new Page('application/json', '{"icons":{}}')
  const lines = file.replace(/^[^]*?<svg[^>]*>|<\/svg>/g, '').replace(/\s+/g, ' ')
  const [stroke, inside] = state === 'active' ? ['#fff', '#20c68b66'] : ['#8b98a4', '#8b98a426']
  const body = `<g fill="${inside}" stroke="${stroke}" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round">${lines}</g>`
  return new Page('application/json', JSON.stringify({ icons: { [name]: { body } } }))
}

/** The sum of all running jackpots, in dollars. */
const total = () => sum(activities.filter((one) => !isOver(one)).map(poolOf)).toFixed(2)

// Lets the jackpot total on the home page rise while players look at it.
setInterval(() => {
  const data = { type: 0, jackpotActivityId: activities[0]!.id, currency: 'USD', remainReward: total() }
  push('push_jackpot_activity_remain_reward', { data })
}, 20_000).unref()

const cards = ({ body }: Call, bets = latestBets) => pageOf(bets.slice(0, 100).map(betRow), body)

serve({
  'POST /api/web/activityBanner/list': banners,
  'POST /api/web/activityBanner/popupList': popupsFor,
  'GET /operator/popups/:icon.svg': async ({ params }) =>
    new Page('image/svg+xml', await popupIcon(params.icon!)),
  'POST /api/web/activityBanner/clickAD': () => null,
  'POST /api/web/messageHorse/list': notices,
  'POST /api/web/game/listTabMenu': tabMenu,
  'GET /api/icon/menu.json': menuIcon,

  'POST /api/web/activity/jackpot/getJackpotTotalAmount': ({ body }) => {
    const currency = body.areaCurrency || 'PHP'
    return { currency, jackpotTotalAmount: convert(total(), 'USD', currency) }
  },
  'POST /api/web/card/selectAllCards': (call) => cards(call),
  'POST /api/web/card/selectHighCards': (call) => cards(call, latestBets.filter(isHigh)),

  'POST /api/web/notice/unReadCount': ({ player }) => player && unread(player),
  'POST /api/web/notice/list': (call) => {
    const player = loggedIn(call)
    return noticesOf(player).map(noticeRow(player))
  },
  'POST /api/web/notice/read': (call) => {
    for (const notice of noticesOf(loggedIn(call)))
      if (String(notice.id) === call.query.get('id')) notice.isRead = true
  },
  'POST /api/web/notice/readAll': (call) => {
    for (const notice of noticesOf(loggedIn(call))) notice.isRead = true
  },
  'POST /api/web/message/list': (call) => {
    const player = loggedIn(call)
    return messagesOf(player).map(messageRow(player))
  },
  'POST /api/web/message/read': (call) => readMessage(messageOf(loggedIn(call), call.query.get('id'))),
  'POST /api/web/message/delete': (call) => {
    const player = loggedIn(call)
    messagesOf(player).splice(messagesOf(player).indexOf(messageOf(player, call.query.get('id'))), 1)
  },
  'POST /api/web/message/receive': (call) => {
    const player = loggedIn(call)
    claimReward(player, messageOf(player, call.query.get('id')))
    balanceChanged(player)
  },
})
