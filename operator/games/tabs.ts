import type { Game } from './catalogue'

export const LANGUAGES = ['en', 'zh', 'hi', 'fil', 'pt', 'id', 'ar', 'es', 'vi', 'th', 'km'] as const

/** Splits a row such as "Lost|输|हारा" into texts, in the order of `LANGUAGES`. Missing ones are in English. */
export const inLanguages = (row: string) => {
  const texts = row.split('|').map((text) => text.trim())
  return LANGUAGES.map((language, i) => ({ language, text: texts[i] ?? texts[0]! }))
}

export interface Tab {
  id: number
  slug: string
  names: ReturnType<typeof inLanguages>
  /** The name of a line icon. */
  icon: string
  badge: '' | 'HOT' | 'NEW'
  /** How many rows of games its section in the lobby has. */
  rows: 1 | 2
  holds: (game: Game) => boolean
}

let nextId = 11
function tab(
  slug: string,
  icon: string,
  rows: 1 | 2,
  names: string,
  holds?: Tab['holds'],
  badge: Tab['badge'] = '',
) {
  return {
    id: nextId++,
    slug,
    icon,
    rows,
    badge,
    names: inLanguages(names),
    holds: holds ?? (({ kind }) => kind === slug),
  }
}

/** The categories of the lobby, in the order of its menu. `lists.ts` sets which games are in "jackpot-games". */
export const tabs: Tab[] = [
  tab('slots', 'cherry', 2, 'Slots|老虎机|स्लॉट|Slots|Slots|Slot|سلوت|Tragamonedas|Nổ hũ|สล็อต|ស្លុត'),
  tab(
    'live-casino',
    'spade',
    2,
    'Live Casino|真人娱乐|लाइव कैसीनो|Live Casino|Cassino ao Vivo|Kasino Langsung|كازينو مباشر|Casino en Vivo|Casino trực tuyến|คาสิโนสด|កាស៊ីណូផ្ទាល់',
  ),
  tab(
    'new-games',
    'sparkles',
    1,
    'New Games|新游戏|नए गेम|Bagong Laro|Jogos Novos|Game Baru|ألعاب جديدة|Juegos Nuevos|Trò chơi mới|เกมใหม่|ហ្គេមថ្មី',
    ({ age }) => age < 30,
    'NEW',
  ),
  tab(
    'crash',
    'rocket',
    1,
    'Crash|冲天火箭|क्रैश|Crash|Crash|Crash|كراش|Crash|Crash|แครช|ក្រាស',
    undefined,
    'HOT',
  ),
  tab(
    'jackpot-games',
    'gem',
    2,
    'Jackpot Games|大奖游戏|जैकपॉट गेम|Larong Jackpot|Jogos com Jackpot|Game Jackpot|ألعاب الجاكبوت|Juegos con Jackpot|Trò chơi Jackpot|เกมแจ็กพอต|ហ្គេមជេកផត',
  ),
  tab(
    'fishing',
    'fish',
    1,
    'Fishing|捕鱼|फ़िशिंग|Pangingisda|Pescaria|Tembak Ikan|صيد السمك|Pesca|Bắn cá|ยิงปลา|បាញ់ត្រី',
  ),
  tab(
    'table-games',
    'dices',
    1,
    'Table Games|桌面游戏|टेबल गेम|Larong Mesa|Jogos de Mesa|Game Meja|ألعاب الطاولة|Juegos de Mesa|Trò chơi bàn|เกมโต๊ะ|ហ្គេមតុ',
  ),
  tab('arcade', 'gamepad-2', 1, 'Arcade|街机|आर्केड|Arcade|Arcade|Arcade|أركيد|Arcade|Arcade|อาร์เคด|អាកេដ'),
  tab('bingo', 'grid-3x3', 1, 'Bingo|宾果|बिंगो|Bingo|Bingo|Bingo|بينجو|Bingo|Bingo|บิงโก|ប៊ីងហ្គោ'),
  tab(
    'scratch',
    'ticket-percent',
    1,
    'Scratch Cards|刮刮乐|स्क्रैच कार्ड|Scratch Cards|Raspadinhas|Kartu Gosok|بطاقات الكشط|Rasca y Gana|Thẻ cào|บัตรขูด|កាតកោស',
  ),
  tab(
    'sports',
    'trophy',
    1,
    'Virtual Sports|虚拟体育|वर्चुअल स्पोर्ट्स|Virtual Sports|Esportes Virtuais|Olahraga Virtual|رياضات افتراضية|Deportes Virtuales|Thể thao ảo|กีฬาเสมือน|កីឡានិម្មិត',
  ),
]

/** The text in the requested language, or else in English. */
export const textIn = (texts: ReturnType<typeof inLanguages>, language: unknown) =>
  (texts.find((text) => text.language === language) ?? texts[0]!).text
