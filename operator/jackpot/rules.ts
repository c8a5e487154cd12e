/*
 * Builds the rules of a race or a draw as HTML lists, one for each language. Each rule becomes an
 * array with one entry per language, and ruleTexts regroups these arrays by position, so all rules
 * need the same languages in the same order. The languages come from the first rule; the requested
 * one moves to the front and the others keep their order, so an unknown language changes nothing.
 * The texts go into the HTML as they are, so special characters in them are read as markup.
 */
import { inLanguages } from '../games/tabs'

/**
 * Holds eleven texts divided by vertical bars, in the same order of languages as the other rules.
 * The seven days are written out in each of them and don't follow CLAIM_TIME.
 */
const CLAIM = inLanguages(
  'A prize arrives within seconds and waits seven days for you to claim it.|奖金数秒内到账，请在七天内领取。|इनाम कुछ ही सेकंड में आता है और सात दिन तक आपके क्लेम का इंतज़ार करता है।|Darating ang premyo sa loob ng ilang segundo at may pitong araw ka para kunin ito.|O prêmio chega em segundos e espera sete dias para ser resgatado.|Hadiah tiba dalam hitungan detik dan bisa diklaim selama tujuh hari.|تصل الجائزة خلال ثوانٍ وتنتظرك سبعة أيام لتستلمها.|El premio llega en segundos y te espera siete días.|Giải thưởng đến trong vài giây và chờ bạn nhận trong bảy ngày.|รางวัลมาถึงภายในไม่กี่วินาที และรอให้คุณรับเจ็ดวัน|រង្វាន់មកដល់ក្នុងប៉ុន្មានវិនាទី ហើយរង់ចាំអ្នកទទួលក្នុងរយៈពេលប្រាំពីរថ្ងៃ។',
)
/**
 * The first 50 are PAID_PLACES in the ranking, also written out here. Place i, counted from zero,
 * has the weight 1 / (i + 1.6) there: 0.625 for the winner, about 0.385 for the second. Note that
 * map hands inLanguages the index as a second argument.
 */
const RACE = [
  'Every bet counts, whether it wins or loses. You take part once you have bet $10.|每笔投注都计入，不论输赢。累计投注满 $10 即可参加。|हर दाँव गिना जाता है, जीते या हारे। $10 के दाँव के बाद आप शामिल हो जाते हैं।|Bawat taya ay bilang, panalo man o talo. Kasali ka kapag nakataya ka na ng $10.|Toda aposta conta, ganhando ou perdendo. Você participa a partir de $10 apostados.|Setiap taruhan dihitung, menang atau kalah. Anda ikut serta setelah bertaruh $10.|كل رهان يُحتسب، ربح أم خسر. تشارك بعد أن تراهن بمبلغ $10.|Cada apuesta cuenta, gane o pierda. Participas a partir de $10 apostados.|Mọi cược đều được tính, dù thắng hay thua. Bạn tham gia khi đã cược $10.|ทุกการเดิมพันนับหมด ไม่ว่าแพ้หรือชนะ คุณเข้าร่วมเมื่อเดิมพันครบ $10|រាល់ការភ្នាល់ត្រូវបានរាប់ ទោះឈ្នះឬចាញ់។ អ្នកចូលរួមនៅពេលភ្នាល់គ្រប់ $10។',
  'When the race ends, the first 50 share the pool: the higher you stand, the larger your part.|比赛结束时，前 50 名瓜分奖池，名次越高，份额越大。|दौड़ खत्म होने पर पहले 50 खिलाड़ी पूल बाँटते हैं: जितना ऊपर, उतना बड़ा हिस्सा।|Pagtapos ng karera, hahatiin ng unang 50 ang pool: mas mataas ang puwesto, mas malaki ang parte.|Quando a corrida termina, os 50 primeiros dividem o prêmio: quanto mais alto, maior a sua parte.|Saat balapan berakhir, 50 teratas berbagi pool: makin tinggi posisi, makin besar bagian Anda.|عند انتهاء السباق يتقاسم أول 50 لاعبًا الجوائز: كلما علا مركزك كبر نصيبك.|Al terminar la carrera, los 50 primeros se reparten el bote: cuanto más arriba, mayor tu parte.|Khi cuộc đua kết thúc, 50 người dẫn đầu chia quỹ thưởng: hạng càng cao, phần càng lớn.|เมื่อจบการแข่งขัน 50 อันดับแรกแบ่งเงินรางวัลกัน ยิ่งอันดับสูง ยิ่งได้มาก|ពេលការប្រណាំងចប់ អ្នកនាំមុខ 50 នាក់ចែករង្វាន់គ្នា៖ ចំណាត់ថ្នាក់កាន់តែខ្ពស់ ចំណែកកាន់តែធំ។',
].map(inLanguages)
/**
 * Only full steps count: at 20 bets a draw, 45 bets within a round earn two draws, and the third
 * comes with bet 60. The last draw happens in payOut when the round ends. It calls win directly,
 * without the chance of one half that the other draws have, for players with at least one draw.
 */
const DRAW = [
  'Every 20 bets on the games below earn you a draw.|在下方游戏中每投注 20 次，即可获得一次抽奖机会。|नीचे के गेम पर हर 20 दाँव एक ड्रॉ दिलाते हैं।|Bawat 20 taya sa mga laro sa ibaba ay may katumbas na isang draw.|Cada 20 apostas nos jogos abaixo valem um sorteio.|Setiap 20 taruhan di game di bawah ini memberi Anda satu undian.|كل 20 رهانًا على الألعاب أدناه تمنحك سحبًا.|Cada 20 apuestas en los juegos de abajo te dan un sorteo.|Cứ 20 lượt cược ở các trò chơi bên dưới, bạn có một lượt quay thưởng.|ทุก 20 การเดิมพันในเกมด้านล่าง รับสิทธิ์จับรางวัลหนึ่งครั้ง|រាល់ការភ្នាល់ 20 ដងលើហ្គេមខាងក្រោម ផ្តល់ឱ្យអ្នកនូវការចាប់រង្វាន់មួយដង។',
  'A draw can bring one of ten prizes. Whoever has earned one also takes part in the last draw, which always wins.|每次抽奖都有机会赢得十种奖品之一。获得过抽奖机会的玩家还可参加必中的终场抽奖。|एक ड्रॉ दस में से एक इनाम ला सकता है। जिसने ड्रॉ कमाया है वह आखिरी ड्रॉ में भी शामिल होता है, जो हमेशा जीतता है।|Maaaring magdala ang draw ng isa sa sampung premyo. Ang may draw ay kasali rin sa huling draw na laging panalo.|Um sorteio pode trazer um de dez prêmios. Quem ganhou um também entra no último, que sempre premia.|Satu undian bisa membawa salah satu dari sepuluh hadiah. Pemilik undian juga ikut undian terakhir yang selalu menang.|قد يجلب السحب واحدة من عشر جوائز. ومن حصل على سحب يشارك أيضًا في السحب الأخير الرابح دائمًا.|Un sorteo puede traer uno de diez premios. Quien tenga uno entra también en el último, que siempre gana.|Mỗi lượt quay có thể mang về một trong mười giải. Ai có lượt quay cũng được dự lượt cuối, luôn trúng thưởng.|การจับรางวัลอาจได้หนึ่งในสิบรางวัล ผู้ที่เคยได้สิทธิ์จะได้ร่วมจับรอบสุดท้ายซึ่งได้รางวัลแน่นอน|ការចាប់រង្វាន់អាចនាំមកនូវរង្វាន់មួយក្នុងចំណោមដប់។ អ្នកដែលមានសិទ្ធិក៏ចូលរួមការចាប់ចុងក្រោយដែលឈ្នះជានិច្ច។',
].map(inLanguages)

/**
 * One rule in all languages, where the position in the array stands for the language.
 */
type Texts = ReturnType<typeof inLanguages>

/** The rules as HTML in each language. The requested language comes first. */
export const ruleTexts = (rules: Texts[], asked: unknown) =>
  rules[0]!
    .map(({ language }, i) => ({
      language,
      content: `<ol>${rules.map((texts) => `<li>${texts[i]!.text}</li>`).join('')}</ol>`,
    }))
    .toSorted((a, b) => Number(b.language === asked) - Number(a.language === asked))

/**
 * The claim rule comes last for both types, so each list has three items. The spread makes a new
 * array and leaves the shared constants unchanged.
 */
export const rulesOf = (type: 1 | 2, asked: unknown) =>
  ruleTexts([...(type === 1 ? RACE : DRAW), CLAIM], asked)
