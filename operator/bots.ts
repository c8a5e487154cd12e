import { accountOf } from './account/accounts'
import { avatars } from './avatars'
import { addPlayer, allPlayers, type Player } from './players'

const NAMES = `
KuyaBenjo AteLorna SpinDoctor77 ManilaMike RajLucky Priyanka_S Tomasito BaliDreamer JunJun88 NightOwlHanoi
CarlaMonteiro PauloPix DiegoRey Sofia_Lima ChaiLatteBKK SiamTiger GoldenMango IslaVerde TitoBoy55 MsFortuna
LeoCarvalho AnhTuan_99 SariWangi Dewi_Ayu CebuSunrise HappyHarini KaranBets Mia_Torres JoaoGrande Nok_Air
BigWaveDave LilaRose Ravi_K PuntaPedro Angkor_Ace RedDragonfly QuietStorm Marisol_G TukTukTom Bayani_07
VeraCruz22 OceanPearl SweetSampaguita Jasper_Q DoubleDownDan Lotus_Linh CafeComLeite Estrella_M
`
  .trim()
  .split(/\s+/)
const AREAS = 'PH PH PH PH IN IN PH ID PH VN BR BR MX BR TH TH PH PH PH PH BR VN ID ID'.split(' ')
const CURRENCY: Record<string, string> = {
  PH: 'PHP',
  IN: 'INR',
  ID: 'IDR',
  VN: 'VND',
  BR: 'BRL',
  MX: 'MXN',
  TH: 'THB',
}

/** The made-up players in chats, rankings and teams. Nobody can log in as them. */
export const bots: Player[] = NAMES.map((username, i) => {
  const areaCode = AREAS[i % AREAS.length]!
  const player = addPlayer({
    username,
    areaCode,
    areaCurrency: CURRENCY[areaCode]!,
    vipLevel: [0, 1, 2, 3, 1, 5, 2, 0, 4, 1, 7, 2][i % 12]!,
    wallets: [],
  })
  accountOf(player).headImg = avatars[i % avatars.length]!
  return player
})

accountOf(allPlayers()[0]!).headImg = avatars[7]!

export const playerNamed = (username: string) =>
  allPlayers().find((player) => player.username.toLowerCase() === username.trim().toLowerCase()) ?? null
