import { type Amount, DecimalText } from '@/common/amounts/decimal_text'
import { recordTime } from '@/common/dates/date_texts'
import { serverNow } from '@/kernel/server_time'
import { settings } from '@/platform/settings'

const COUNT = 16
const MINUTE = 60_000

const NAMES = `
Shad****Hunter77 Blaz****r12 Stor****erX Nigh****olf88 Vipe****99 Dark****ver66 Ange****123 Ghos****Rider
Frost****lade77 Steel****night23 Fire****inja55 Venom****us9 Drago****King21 Crim****Tiger Warr****Lord7
Ice****hoenix11 Silen****Arrow Death****alker88 Thor****Shade3 Phant****talker Shado****Dancer22
Ligh****ning Storm****reaker90 Thunde****Strike Raven****law14 Spart****Warrior Haw****EyeX
Silve****Fang99 Wild****ire101 Iron****eart23 Mysti****Sage12 Omega****hoenix9 Doom****ringer15
Fury****ragonX Lunar****olf7 Ice****ueen21 Rogu****Master Savage****unter33 Night****lade77 Dead****ool202
Wicke****Jester Twist****dFate Tiger****law88 Valky****Spirit Blaze****aster24 Black****ose33
Star****ire45 Bloo****Eagle Venom****trike88 Dark****venger12 Rogue****hadow9 Silen****Reaper15
Flame****night21 Scar****law33 Lone****olf77 Iron****ist22 Frost****torm55 Raven****ye91 Shado****Knight9
Fire****tormer Blaze****hoenix9 Savage****east11 Thunde****RiderX Fury****oul9 Dark****arden88
Storm****unter7 Frost****iper19 Dread****ordX Silent****lade23 Tiger****ury7 Omega****night12
Wild****unter11 Twiligh****Warrior Wolf****law9 Iron****anguardX Mystic****rost21 Storm****reakerX
Blaz****King99 Phanto****Strike Fire****oul15 Ghost****iperX Drago****Claw77 Venom****ang19 Rage****aster9
Dark****orcerer11 Ice****torm55 Crimso****FuryX Savag****Phoenix9 Silen****Knight12 Blade****ancer88
Night****eaper15 Viper****hadow77 Storm****oul9 Iron****ladeX Frost****iger23 Phant****nightX
Flame****arrior21 Blac****Claw11 Omeg****Soul15 Silen****Strike9 Nigh****Fury77 Dark****hoenix11
Ice****iperX
`
  .trim()
  .split(/\s+/)

const PICTURES = `
202408091429521n6xje 20240809142957za1xib 20240809143001x63kdh 202408091430048bl63y 20240809143010hfbdzn
202408091430171m19f2 20240809143020tsojo8 20240809143023spcmdo 202408091430257bugsv 202408091430286sycup
20240809143031pektc8 20240809143034lqoyrv 202407091836313ld7en 20240709183742ccw0du 20240709183746owv1v0
202407091837496hllyr
`
  .trim()
  .split(/\s+/)

const below = (end: number) => Math.floor(Math.random() * end)
const pick = (choices: string[]) => choices[below(choices.length)]!

/** Invents wins of 70 to 100 % of an amount, about one a minute, the latest first. */
export const madeUpWins = (amount: Amount, currency: string) =>
  Array.from({ length: COUNT }, (_, i) => ({
    createTime: recordTime(serverNow() - i * (MINUTE + below(5) * 1000)),
    currency,
    headImg: `${settings.imageHost}/game/${pick(PICTURES)}.png`,
    type: 1,
    userName: pick(NAMES),
    vipLevel: below(7),
    receiveAmount: DecimalText.tolerant(Number(amount) * (0.7 + 0.3 * Math.random())).cut(2),
  }))
