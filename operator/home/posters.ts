/*
 * Draws advertising posters as SVG text, from a short plan that names a title, a motif, a scene, a
 * palette, a typeface and an ink. The plans come from the `POSTERS` table or from a game. Both
 * drawing functions stack the same layers: scene, dark fade, stars, motif and lettering, with the
 * translated line on top if there is one. Each drawing has its own `Sketch`, which supplies the
 * names and gradients used in it.
 */
import type { Game } from '../games/catalogue'
import { INKS, motifs } from '../games/covers/cover'
import { type FaceName, letter } from '../games/covers/lettering'
import { PALETTES, type SceneName, scenes } from '../games/covers/scenes'
import { fill, moved, Sketch, star } from '../games/covers/sketch'
import { inLanguages, textIn } from '../games/tabs'

interface Poster {
  /** Words that need no translation. */
  title: string
  /**
   * Texts in several languages. Without it, the drawing functions leave out the small text under
   * the title.
   */
  line?: ReturnType<typeof inLanguages>
  /**
   * A key of `motifs`. Being a plain string, it isn't checked by the compiler as scene, palette,
   * face and ink are, and a wrong name fails only when the poster is drawn.
   */
  motif: string
  scene: SceneName
  palette: keyof typeof PALETTES
  face: FaceName
  ink: keyof typeof INKS
}

const poster = (
  title: string,
  motif: string,
  scene: SceneName,
  palette: Poster['palette'],
  face: FaceName,
  ink: Poster['ink'],
  line: string,
): Poster => ({ title, motif, scene, palette, face, ink, line: inLanguages(line) })

/**
 * Has no type annotation on purpose of its keys: `PosterName` is derived from them, so a poster
 * added here is at once a valid name for a pop-up.
 */
export const POSTERS = {
  welcome: poster(
    '+120%',
    'chest',
    'burst',
    'jade',
    'fat',
    'gold',
    'On your first deposit|首次存款奖励|आपके पहले डिपॉज़िट पर|Sa iyong unang deposito|No seu primeiro depósito|Untuk deposit pertamamu|على إيداعك الأول|En tu primer depósito|Cho lần nạp đầu tiên|สำหรับการฝากครั้งแรก|លើការដាក់ប្រាក់លើកដំបូង',
  ),
  jackpot: poster(
    'Jackpot',
    'coins',
    'fan',
    'wine',
    'slab',
    'gold',
    'Grows with every bet|每次投注都在增长|हर दांव के साथ बढ़ता है|Lumalaki sa bawat taya|Cresce a cada aposta|Bertambah di setiap taruhan|يكبر مع كل رهان|Crece con cada apuesta|Tăng theo từng lượt cược|โตขึ้นทุกการเดิมพัน|កើនឡើងរាល់ការភ្នាល់',
  ),
  spin: poster(
    'Free Spin',
    'roulette',
    'curtain',
    'violet',
    'playful',
    'pink',
    'Turn the wheel every day|每天转动幸运轮|हर दिन पहिया घुमाएं|Paikutin ang gulong araw-araw|Gire a roda todos os dias|Putar roda setiap hari|أدر العجلة كل يوم|Gira la rueda cada día|Quay vòng mỗi ngày|หมุนวงล้อทุกวัน|បង្វិលកង់រាល់ថ្ងៃ',
  ),
  vip: poster(
    'VIP Club',
    'crown',
    'temple',
    'night',
    'epic',
    'gold',
    'Rewards at every level|每一级都有奖励|हर स्तर पर इनाम|Premyo sa bawat antas|Prêmios em cada nível|Hadiah di setiap level|مكافآت في كل مستوى|Premios en cada nivel|Phần thưởng ở mọi cấp|รางวัลทุกระดับ|រង្វាន់នៅគ្រប់កម្រិត',
  ),
  friends: poster(
    'Refer & Earn',
    'gift',
    'clouds',
    'sky',
    'round',
    'pearl',
    'Play together, earn together|邀请好友，共同赚取|साथ खेलें, साथ कमाएं|Sama-samang maglaro at kumita|Jogue junto, ganhe junto|Main bersama, untung bersama|العبوا معًا واربحوا معًا|Jueguen y ganen juntos|Cùng chơi, cùng nhận thưởng|เล่นด้วยกัน รับด้วยกัน|លេងជាមួយគ្នា ចំណេញជាមួយគ្នា',
  ),
  race: poster(
    'Daily Race',
    'trophy',
    'embers',
    'lava',
    'comic',
    'fire',
    'A new winner at midnight|每晚午夜产生新赢家|आधी रात को नया विजेता|Bagong panalo gabi-gabi|Novo vencedor toda noite|Pemenang baru tiap malam|فائز جديد كل منتصف ليل|Nuevo ganador cada noche|Người thắng mới lúc nửa đêm|ผู้ชนะคนใหม่ทุกเที่ยงคืน|អ្នកឈ្នះថ្មីនៅពាក់កណ្តាលអធ្រាត្រ',
  ),
  site: poster(
    'Kelvo',
    'planet',
    'burst',
    'night',
    'round',
    'lime',
    'Wherever you are|无论您在哪里|आप जहां भी हों|Nasaan ka man|Onde você estiver|Di mana pun kamu|أينما كنت|Estés donde estés|Dù bạn ở đâu|ไม่ว่าคุณอยู่ที่ไหน|មិនថាអ្នកនៅទីណា',
  ),
}
export type PosterName = keyof typeof POSTERS

/**
 * A game's plan already has the shape of a poster and is used as it is, not copied.
 */
export const gamePoster = ({ plan }: Game): Poster => plan

/** Draws an upright poster for a pop-up: the picture above, the text below. */
export function drawTallPoster({ title, line, motif, scene, palette, face, ink }: Poster, language = 'en') {
  // A fresh sketch for each poster, so that names and gradients of an earlier drawing don't end up
  // in this one.
  const s = new Sketch()
  const [colours, edge] = INKS[ink]
  const deep = PALETTES[palette][2]
  // The box leaves 40 units free on both sides of the 456 wide picture and ends at 482, above the
  // small text at 530.
  const words = letter(title, face, { x: 40, y: 372, width: 376, height: 110 }, 'flat').path
  const id = s.name()
  // The order is the stacking order. The fade starts clear at 320 and darkens downwards, so that
  // the text stands out from scene and motif. The title is drawn twice from one path: first 6
  // units lower with a thick outline in the edge colour, then filled on top, which gives it a
  // raised look.
  const drawing =
    scenes[scene](s, PALETTES[palette]) +
    fill('#fff', star(4, 26, 5, 0, 64, 90) + star(4, 20, 4, 0, 398, 60) + star(4, 16, 4, 0, 404, 300)) +
    moved(228, 200, 0.96, motifs[motif]!(s)) +
    fill(s.down(`${deep} 0 0`, `${deep} 60 .92`), 'M0 320H456V582H0z') +
    `<use href="#${id}" y="6" fill="${edge}" stroke="${edge}" stroke-width="20"/><use href="#${id}" fill="${s.down(...colours)}"/>` +
    (line
      ? `<text x="228" y="530" text-anchor="middle" font-family="Roboto,Arial,sans-serif" font-size="27" font-weight="600" fill="#fff">${textIn(line, language)}</text>`
      : '')
  // `s.defs` is read only now, after the scene, the motif and the gradients have used the sketch.
  // The view has the proportions of the pixel size: 1224 × 456 / 960 = 581.4.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="1224" viewBox="0 0 456 581.4" stroke-linejoin="round" stroke-linecap="round"><defs><path id="${id}" d="${words}"/>${s.defs}</defs>${drawing}</svg>`
}

/** Draws a wide poster: the text on the left, the picture on the right. `height` is for a width of 456. */
export function drawPoster(
  { title, line, motif, scene, palette, face, ink }: Poster,
  height: number,
  language = 'en',
) {
  const s = new Sketch()
  const [colours, edge] = INKS[ink]
  const deep = PALETTES[palette][2]
  // Changes the sizes of motif and small text. A height of exactly 200 still counts as low.
  const tall = height > 200
  // All heights are measured from the middle line at 250. With a small text, the title moves up
  // and shrinks to make room: at a height of 200 its box runs from 182 to 274, and the small text
  // stands at 304. Without one, the box is centred on 250.
  const words = letter(
    title,
    face,
    { x: 26, y: 250 - height * (line ? 0.34 : 0.3), width: 246, height: height * (line ? 0.46 : 0.6) },
    'flat',
  ).path
  const id = s.name()
  // The fade is darkest on the left, under the text, and clears towards the motif at 358. The
  // small text is centred at 149, the middle of the title's box (26 + 246 / 2).
  const drawing =
    scenes[scene](s, PALETTES[palette]) +
    fill(s.across(`${deep} 0 .92`, `${deep} 45 .6`, `${deep} 80 0`), 'M0 0H456V632H0z') +
    fill('#fff', star(4, 20, 4, 0, 292, 250 - height * 0.3) + star(4, 14, 3, 0, 438, 250 + height * 0.24)) +
    moved(358, 250, tall ? 0.56 : 0.34, motifs[motif]!(s)) +
    `<use href="#${id}" y="5" fill="${edge}" stroke="${edge}" stroke-width="18"/><use href="#${id}" fill="${s.down(...colours)}"/>` +
    (line
      ? `<text x="149" y="${Math.round(250 + height * 0.27)}" text-anchor="middle" font-family="Roboto,Arial,sans-serif" font-size="${tall ? 19 : 16}" font-weight="600" fill="#fff">${textIn(line, language)}</text>`
      : '')
  // Cuts a strip around 250 out of the scene: a height of 200 shows 150 to 350 and gives a picture
  // 472 pixels high. `drawing` has to be complete before `s.defs` is read.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="1077" height="${Math.round((1077 * height) / 456)}" viewBox="0 ${250 - height / 2} 456 ${height}" stroke-linejoin="round" stroke-linecap="round"><defs><path id="${id}" d="${words}"/>${s.defs}</defs>${drawing}</svg>`
}
