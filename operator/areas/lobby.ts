/*
 * Answers the app's requests for the lobby: the sections of games, the promotions between them,
 * and the pictures and video that those promotions show. Both `lobby` and `positions` build their
 * games from `lobbyRow`, so a game looks the same in either. `positions` hands out addresses that
 * the routes at the end resolve, so a path changed in one place has to change in the other.
 * Nothing is stored about promotions: their dates and the invited game follow from the current
 * week.
 */
import { readFile } from 'node:fs/promises'
import { type Call, Page, serve } from '../core'
import { allGames, type Game, gameBySlug } from '../games/catalogue'
import { gamesFor, lobbyRow, recommendedFor } from '../games/lists'
import { makers } from '../games/makers'
import { inLanguages, textIn, tabs } from '../games/tabs'
import { drawPoster, drawTallPoster, gamePoster, type PosterName, POSTERS } from '../home/posters'
import { DAY, HOUR, timeText } from '../records'

/**
 * One text for each language, parted by bars. The place in the string decides the language, so a
 * new language has to be put in at the same place in all four of these constants.
 */
const POPULAR = inLanguages(
  'Popular|热门|लोकप्रिय|Sikat|Populares|Populer|الأكثر شعبية|Populares|Phổ biến|ยอดนิยม|ពេញនិយម',
)
const RECOMMENDED = inLanguages(
  'Recommended|推荐|अनुशंसित|Inirerekomenda|Recomendados|Direkomendasikan|موصى بها|Recomendados|Đề xuất|แนะนำ|ណែនាំ',
)
const RANKING = inLanguages(
  'What players come back to, counted anew every week.|玩家最常玩的游戏，每周更新。|खिलाड़ी जिन गेम पर लौटते हैं, हर हफ्ते नई गिनती।|Mga larong binabalikan, binibilang linggo-linggo.|Os jogos a que todos voltam, contados toda semana.|Game yang selalu dimainkan lagi, dihitung tiap minggu.|الألعاب التي يعود إليها اللاعبون، تُحسب كل أسبوع.|Los juegos a los que todos vuelven, cada semana.|Những trò người chơi luôn quay lại, cập nhật hằng tuần.|เกมที่ผู้เล่นกลับมาเล่นเสมอ อัปเดตทุกสัปดาห์|ហ្គេមដែលអ្នកលេងត្រឡប់មកលេងវិញ រាប់រាល់សប្តាហ៍។',
)
const FEATURED = inLanguages(
  'Game of the week: more free rounds until Sunday.|本周游戏：周日前更多免费回合。|सप्ताह का गेम: रविवार तक ज़्यादा मुफ़्त राउंड।|Laro ng linggo: mas maraming libreng round hanggang Linggo.|Jogo da semana: mais rodadas grátis até domingo.|Game minggu ini: lebih banyak putaran gratis hingga Minggu.|لعبة الأسبوع: جولات مجانية أكثر حتى الأحد.|Juego de la semana: más rondas gratis hasta el domingo.|Trò chơi của tuần: thêm vòng miễn phí đến Chủ nhật.|เกมประจำสัปดาห์: รอบฟรีเพิ่มถึงวันอาทิตย์|ហ្គេមប្រចាំសប្តាហ៍៖ ជុំឥតគិតថ្លៃបន្ថែមរហូតដល់ថ្ងៃអាទិត្យ។',
)

/**
 * `gameCount` is the size of the whole list, while at most 18 games are sent along: a list of 50
 * gives a count of 50 and 18 rows. `more` is spread last, so it can replace any of the fields
 * above it.
 */
const section = (slug: string, name: string, games: readonly Game[], more: object = {}) => ({
  tabSlug: slug,
  tabSlugName: name,
  gameCount: games.length,
  gameRecommendationsAlgorithmVO: games.slice(0, 18).map((game) => lobbyRow(game)),
  ...more,
})

/** The most popular live table of each maker. */
const liveTables = makers.flatMap(
  (maker) => allGames.find((game) => game.kind === 'live-casino' && game.maker === maker) ?? [],
)

/**
 * The popular section takes the catalogue in its own order, and only the recommended one depends
 * on the player. `fixed` gets one section for each tab, in the order of `tabs`. `liveTables` was
 * worked out when the module loaded; a maker without a live table adds an empty list there, which
 * `flatMap` drops.
 */
function lobby({ player, headers: { language } }: Call) {
  return {
    lobby: [
      section('popular', textIn(POPULAR, language), allGames),
      section('recommended', textIn(RECOMMENDED, language), recommendedFor(player)),
    ],
    fixed: tabs.map(({ slug, names, rows }) =>
      section(slug, textIn(names, language), gamesFor({ tagSlug: slug }), {
        displayStyle: rows,
        isVideoType: slug === 'live-casino',
      }),
    ),
    merchant: [
      { tabSlug: 'live-casino', gameRecommendationsAlgorithmVO: liveTables.map((game) => lobbyRow(game)) },
    ],
  }
}

/** The first Monday of 1970, at midnight in the operator's time. Weeks are counted from here. */
const MONDAY = 4 * DAY - 8 * HOUR

/** The game of the week. It is always the same one, because no other has a video. */
const FILMED = 'paper-door-foxes'

/**
 * Has to agree with the route for `posters/games/:slug.svg` below, which finds the game again by
 * this slug.
 */
const posterOf = (game: Game) => `/operator/posters/games/${game.slug}.svg`
const inEveryLanguage = (texts: ReturnType<typeof inLanguages>) =>
  texts.map(({ language, text }) => ({ language, context: text }))

/** A game in the form that promotions use. */
function promoted(game: Game, more: object = {}) {
  // Named one by one so that only these fields of the lobby's row reach a promotion. `more` comes
  // last in the result and wins over them.
  const {
    isRemark,
    gameCode,
    gameMerchantId,
    gameMerchantName,
    gameName,
    img,
    killRate,
    baseId,
    slug,
    status,
  } = lobbyRow(game)
  // The configuration travels as JSON text inside the row, not as an object, and its `model` is a
  // string: '2' for a game with a demo, '1' for one without.
  const gameConfig = JSON.stringify({ model: game.hasDemo ? '2' : '1' })
  const row = { baseId, slug, gameCode, gameConfig, gameName, gameMerchantId, gameMerchantName }
  return { ...row, img, killRate, status, isRemark, ...more }
}

/** The promotions between the sections of the lobby: a picture, a ranking, the game of the week, a game card. */
function positions({ headers: { language = 'en' } }: Call) {
  // Whole weeks since `MONDAY`. 1 January 1970 was a Thursday, so four days later is Monday the
  // 5th, and taking off eight hours moves midnight from UTC to UTC+8. The number therefore goes up
  // when Monday begins there, whatever the server's own time zone.
  const week = Math.floor((Date.now() - MONDAY) / (7 * DAY))
  // Games under maintenance are left out before anything is picked, so neither the ranking nor the
  // invitation leads to a game that `login` would refuse.
  const games = gamesFor({ tagSlug: 'slots' }).filter(({ underMaintenance }) => !underMaintenance)
  // The `!` rests on the catalogue holding this slug.
  const ofWeek = gameBySlug(FILMED)!
  // Takes one of the places 40 to 79, moves on by one each week and starts over after 40 weeks. In
  // week 2900 the remainder is 20, so the game is `games[60]`. This needs at least 80 slots that
  // are not under maintenance.
  const invited = games[40 + (week % 40)]!
  // Shared by all four promotions. The end of one week is the same moment as the start of the
  // next, so there is no gap between them.
  const runs = {
    startTime: timeText(MONDAY + week * 7 * DAY),
    endTime: timeText(MONDAY + (week + 1) * 7 * DAY),
    status: 1,
    tid: 10,
    resourcesUrl: '/',
  }
  // The shape of `content` differs from one promotion to the next: pages to jump to, a list of
  // rankings, a list of games, or single game cards. In the game of the week, `rankingNumber` is
  // its place among the slots counted from 1, and would be 0 if it were not among them, since
  // `indexOf` then gives -1.
  return [
    {
      ...runs,
      id: 61,
      position: 1,
      promotionTemplateType: 2,
      contentType: 2,
      content: {
        promotionType: 2,
        jumpPageContentList: [
          {
            advertisingPictureUrl: `/operator/posters/friends.strip.${String(language)}.svg`,
            promotion: 4,
            specificInfo: {},
          },
        ],
      },
    },
    {
      ...runs,
      id: 62,
      position: 2,
      promotionTemplateType: 3,
      contentType: 3,
      content: {
        gameContentList: [
          {
            tagSlug: 'slots',
            collectionType: 1,
            gameList: games
              .slice(0, 3)
              .map((game, i) => promoted(game, { rankingType: 1, rankingNumber: i + 1 })),
            languageDataList: inEveryLanguage(RANKING),
          },
        ],
      },
    },
    {
      ...runs,
      id: 63,
      position: 3,
      promotionTemplateType: 4,
      contentType: 3,
      content: {
        gameList: [
          promoted(ofWeek, {
            videoUrl: `/operator/videos/${FILMED}.webm`,
            pictureUrl: posterOf(ofWeek),
            gameMinPictureUrl: lobbyRow(ofWeek).img,
            rankingType: 5,
            rankingNumber: games.indexOf(ofWeek) + 1,
            tagSlugList: tabs.filter(({ holds }) => holds(ofWeek)).map(({ slug }) => slug),
            languageDataList: inEveryLanguage(FEATURED),
          }),
        ],
      },
    },
    {
      ...runs,
      id: 64,
      position: 4,
      promotionTemplateType: 2,
      contentType: 3,
      content: { gameContentList: [promoted(invited, { advertisingPictureUrl: posterOf(invited) })] },
    },
  ]
}

/** The height of a poster by its shape, for a width of 456. */
const HEIGHTS: Record<string, number> = { wide: 277, strip: 150, card: 119 }

// In the last route a name such as `friends.strip.en.svg` splits into the poster, its shape and
// the language. `tall` has a drawing function of its own; the others take their height from
// `HEIGHTS`, here 150, and an unknown shape is drawn at 277 like a wide one.
serve({
  'POST /api/web/game/getGameRecommendationsAlgorithm': lobby,
  'POST /api/web/operatingPositionConfig/getOperatingPositionConfigList': positions,

  // The key is put together from `FILMED`, as `videoUrl` is above, so the two stay alike when the
  // game changes. The file of the same name then has to lie in `home`.
  [`GET /operator/videos/${FILMED}.webm`]: async () =>
    new Page('video/webm', await readFile(new URL(`../home/${FILMED}.webm`, import.meta.url))),
  'GET /operator/posters/games/:slug.svg': ({ params }) =>
    new Page('image/svg+xml', drawPoster(gamePoster(gameBySlug(params.slug!)!), 256)),
  'GET /operator/posters/:name.:shape.:language.svg': ({ params: { name, shape, language } }) =>
    new Page(
      'image/svg+xml',
      shape === 'tall'
        ? drawTallPoster(POSTERS[name as PosterName], language)
        : drawPoster(POSTERS[name as PosterName], HEIGHTS[shape!] ?? 277, language),
    ),
})
