/*
 * Holds what made-up players say in chat, each line in several languages, and works with it in
 * both directions. `say` goes from a phrase to a text: it picks the language and fills in the
 * names in braces. `translate` goes back from a text to its phrase, by patterns built from the
 * same tables, and then lets `say` write it in the wanted language. `isSaid` is looser and looks
 * for a phrase anywhere in a message. Because the tables serve both directions, changing a line
 * also changes which messages are recognised.
 */
import { inLanguages, LANGUAGES } from '../games/tabs'

/**
 * One line of chat in all its languages: a list of entries with a `language` and a `text`. The
 * rows below start with English, and `say` falls back on the first entry when it lacks a language.
 * A blank line separates two conversations, so a stray one would turn an answer into the opener of
 * a new conversation. A name in braces belongs in each language of its row, since a translation
 * can only fill in what the source text supplied.
 */
export type Phrase = ReturnType<typeof inLanguages>

/** The conversations of made-up players. The first line opens one, the others are possible answers. */
export const TOPICS: Phrase[][] = `
Anyone else on {game} tonight?|今晚还有人在玩 {game} 吗？|आज रात {game} पर और कोई है?|May iba pa bang nasa {game} ngayong gabi?|Mais alguém no {game} hoje à noite?|Ada yang main {game} malam ini?|هل يلعب أحد غيري {game} الليلة؟|¿Alguien más en {game} esta noche?|Tối nay có ai chơi {game} không?|คืนนี้มีใครเล่น {game} บ้าง|យប់នេះមានអ្នកណាលេង {game} ទេ?
Yes, it has been good to me today|有，今天它对我不错|हाँ, आज इसने मेरा साथ दिया|Oo, maganda ang bigay sa akin ngayon|Eu! Hoje ele está sendo bom comigo|Aku, hari ini lagi bagus|نعم، كانت جيدة معي اليوم|Sí, hoy me está yendo bien|Có, hôm nay nó khá tốt với mình|เล่นอยู่ วันนี้เข้าข้างเราดี|បាទ ថ្ងៃនេះវាល្អចំពោះខ្ញុំ
Not for me, it ate half my balance|别提了，吃掉我一半余额|मैं नहीं, आधा बैलेंस खा गया|Ayoko na, kinain ang kalahati ng balanse ko|Nem pensar, comeu metade do meu saldo|Nggak dulu, saldoku habis separuh|ليس أنا، أكلت نصف رصيدي|Yo no, se comió la mitad de mi saldo|Mình thôi, nó ngốn nửa số dư rồi|ไม่เอาแล้ว กินยอดไปครึ่งหนึ่ง|ខ្ញុំអត់ទេ វាស៊ីលុយអស់ពាក់កណ្តាល
I will give it a try|我去试试|मैं भी आज़माता हूँ|Susubukan ko nga|Vou experimentar|Aku coba deh|سأجربها|Voy a probarlo|Để mình thử xem|เดี๋ยวลองดูบ้าง|ខ្ញុំនឹងសាកល្បង

Hello everybody, how is it going?|大家好，今天怎么样？|सबको नमस्ते, कैसा चल रहा है?|Kumusta kayong lahat?|Oi, gente, tudo bem por aí?|Halo semua, apa kabar?|مرحبًا جميعًا، كيف الحال؟|Hola a todos, ¿qué tal va?|Chào cả nhà, mọi người sao rồi?|สวัสดีทุกคน เป็นไงกันบ้าง|សួស្តីទាំងអស់គ្នា សុខសប្បាយទេ?
All good here, and you?|我很好，你呢？|यहाँ सब बढ़िया, और आप?|Ayos lang dito, ikaw?|Tudo ótimo, e você?|Baik di sini, kamu?|كل شيء بخير هنا، وأنت؟|Todo bien por acá, ¿y tú?|Ổn cả, còn bạn?|สบายดี แล้วเธอล่ะ|សុខសប្បាយទេ ចុះអ្នកវិញ?
Two wins in a row, I can't complain|连赢两把，没什么可抱怨的|लगातार दो जीत, शिकायत नहीं|Dalawang sunod na panalo, di na ako magrereklamo|Duas vitórias seguidas, não posso reclamar|Menang dua kali berturut-turut, mantap|فوزان متتاليان، لا أشتكي|Dos victorias seguidas, no me quejo|Thắng hai ván liền, không có gì để than|ชนะสองรอบติด ไม่มีอะไรจะบ่น|ឈ្នះពីរដងជាប់គ្នា គ្មានអ្វីត្អូញត្អែរទេ

Which game do you like best right now?|你们现在最喜欢哪个游戏？|अभी आपको कौन सा गेम सबसे पसंद है?|Anong laro ang paborito n'yo ngayon?|Qual jogo vocês mais curtem agora?|Game favorit kalian sekarang apa?|ما لعبتكم المفضلة الآن؟|¿Qué juego les gusta más ahora?|Dạo này mọi người thích trò nào nhất?|ตอนนี้ชอบเกมไหนที่สุดกัน|ឥឡូវអ្នកចូលចិត្តហ្គេមណាជាងគេ?
{game}, no doubt|{game}，毫无疑问|{game}, बिना शक|{game}, walang duda|{game}, sem dúvida|{game}, pasti|{game} بلا شك|{game}, sin duda|{game}, khỏi bàn|{game} แน่นอน|{game} ប្រាកដណាស់
Small bets and a long evening, that is my way|小注慢慢玩，这就是我的方式|छोटे दांव और लंबी शाम, यही मेरा तरीका है|Maliit na taya, mahabang gabi, ganyan ako|Apostas pequenas e noite longa, é o meu jeito|Taruhan kecil, main lama, itu gayaku|رهانات صغيرة وسهرة طويلة، هذه طريقتي|Apuestas chicas y noche larga, así juego yo|Cược nhỏ chơi lâu, kiểu của mình là vậy|เดิมพันน้อย เล่นได้นาน แบบนี้แหละเรา|ភ្នាល់តិច លេងបានយូរ នេះជារបៀបរបស់ខ្ញុំ

Just hit {n}x on {game}!!|刚在 {game} 中了 {n} 倍！！|{game} पर अभी {n}x लगा!!|Naka-{n}x ako sa {game}!!|Acabei de pegar {n}x no {game}!!|Baru dapat {n}x di {game}!!|ضربت للتو {n}x في {game}!!|¡¡Acabo de sacar {n}x en {game}!!|Vừa trúng {n}x ở {game}!!|เพิ่งได้ {n}x จาก {game}!!|ទើបត្រូវ {n}x លើ {game}!!
Wow, congratulations!|哇，恭喜！|वाह, बधाई हो!|Wow, congrats!|Uau, parabéns!|Wow, selamat!|واو، مبروك!|¡Guau, felicidades!|Wow, chúc mừng nhé!|ว้าว ยินดีด้วย!|អូ អបអរសាទរ!
Lucky you, I never see that|你真幸运，我从没见过|किस्मत वाले, मुझे कभी नहीं मिलता|Swerte mo, di ko pa naranasan 'yan|Que sorte, comigo nunca acontece|Beruntung banget, aku nggak pernah|يا لحظك، لم أرَ ذلك قط|Qué suerte, a mí nunca me sale|Số hưởng thật, mình chưa bao giờ thấy|โชคดีจัง เราไม่เคยได้เลย|សំណាងណាស់ ខ្ញុំមិនដែលបានទេ

So close to the bonus round, again|又差一点就进奖励回合了|फिर बोनस राउंड से बाल-बाल चूका|Muntik na naman sa bonus round|Quase na rodada bônus, de novo|Hampir masuk ronde bonus, lagi-lagi|قريب جدًا من جولة المكافأة، مرة أخرى|Otra vez a un paso de la ronda de bonos|Lại suýt vào vòng thưởng|เกือบเข้ารอบโบนัสอีกแล้ว|ជិតចូលជុំរង្វាន់ម្តងទៀតហើយ
Same here, every single time|我也是，每次都这样|मेरे साथ भी, हर बार|Ako rin, lagi na lang|Comigo também, toda vez|Sama, tiap kali begitu|وأنا كذلك، في كل مرة|Igual yo, siempre|Mình cũng thế, lần nào cũng vậy|เหมือนกันเลย ทุกครั้ง|ខ្ញុំក៏អញ្ចឹង រាល់ដង
The next spin is the one|下一把就中了|अगला स्पिन ही वो वाला है|Sa susunod na ikot na 'yan|O próximo giro é o certo|Putaran berikutnya pasti dapat|الدورة القادمة هي المنتظرة|El próximo giro es el bueno|Vòng quay sau là trúng|รอบหน้าแหละใช่เลย|ជុំបន្ទាប់គឺវាហើយ

How long do withdrawals take for you?|你们提款要多久？|आपकी निकासी में कितना समय लगता है?|Gaano katagal ang withdrawal n'yo?|Quanto tempo demora o saque de vocês?|Penarikan kalian berapa lama?|كم يستغرق السحب عندكم؟|¿Cuánto les tardan los retiros?|Rút tiền của mọi người mất bao lâu?|ถอนเงินกันนานแค่ไหน|ការដកប្រាក់របស់អ្នកយូរប៉ុណ្ណា?
Mine came in ten minutes|我的十分钟就到了|मेरी दस मिनट में आ गई|Sampung minuto lang dumating ang akin|O meu caiu em dez minutos|Punyaku masuk sepuluh menit|وصلني خلال عشر دقائق|El mío llegó en diez minutos|Của mình mười phút là về|ของเราสิบนาทีก็เข้า|របស់ខ្ញុំដប់នាទីក៏មកដល់
Ask live support, they answer fast|问在线客服，回得很快|लाइव सपोर्ट से पूछें, जल्दी जवाब देते हैं|Itanong sa live support, mabilis sumagot|Fala com o suporte, respondem rápido|Tanya live support, cepat dibalas|اسأل الدعم المباشر، يردون بسرعة|Pregunta al soporte, contestan rápido|Hỏi hỗ trợ trực tuyến đi, trả lời nhanh lắm|ถามแชตสดสิ ตอบไว|សួរជំនួយផ្ទាល់ទៅ គេឆ្លើយលឿន

Coffee break and a few spins|喝杯咖啡，转几把|कॉफ़ी ब्रेक और कुछ स्पिन|Kape muna at ilang ikot|Pausa para o café e uns giros|Ngopi dulu sambil beberapa putaran|استراحة قهوة وبعض الدورات|Pausa para el café y unos giros|Nghỉ uống cà phê, quay vài vòng|พักดื่มกาแฟ หมุนสักสองสามรอบ|សម្រាកកាហ្វេ ហើយបង្វិលពីរបីជុំ
The best part of the day|一天中最棒的时候|दिन का सबसे अच्छा हिस्सा|Pinakamasarap na oras ng araw|A melhor parte do dia|Bagian terbaik hari ini|أجمل جزء في اليوم|Lo mejor del día|Lúc vui nhất trong ngày|ช่วงที่ดีที่สุดของวัน|ពេលល្អបំផុតនៃថ្ងៃ
Don't let the boss see it|别让老板看到|बॉस को मत दिखाना|Huwag mong ipakita sa boss|Só não deixa o chefe ver|Jangan sampai ketahuan bos|لا تدع المدير يراك|Que no te vea el jefe|Đừng để sếp thấy nhé|อย่าให้เจ้านายเห็นล่ะ|កុំឲ្យថៅកែឃើញ

Who is watching the match tonight?|今晚谁看比赛？|आज रात मैच कौन देख रहा है?|Sino'ng manonood ng laban mamaya?|Quem vai ver o jogo hoje?|Siapa nonton pertandingan malam ini?|من سيشاهد المباراة الليلة؟|¿Quién ve el partido esta noche?|Tối nay ai xem trận đấu không?|คืนนี้ใครดูบอลบ้าง|យប់នេះអ្នកណាមើលការប្រកួត?
Me, my bet is in already|我，已经下注了|मैं, दांव लग चुका है|Ako, nakataya na ako|Eu, já fiz minha aposta|Aku, taruhanku sudah masuk|أنا، رهاني جاهز|Yo, ya hice mi apuesta|Mình, đặt cược rồi|เราเอง ลงเดิมพันไปแล้ว|ខ្ញុំ ខ្ញុំបានភ្នាល់រួចហើយ
No sports for me, I stick to slots|我不玩体育，只玩老虎机|खेल नहीं, मैं तो स्लॉट पर ही हूँ|Di ako sa sports, slots lang ako|Esporte não, fico nos slots|Nggak olahraga, aku slot saja|لا رياضة لي، أكتفي بالسلوت|Nada de deportes, yo sigo con las tragamonedas|Mình không chơi thể thao, chỉ nổ hũ thôi|ไม่เล่นกีฬา เราอยู่กับสล็อต|ខ្ញុំមិនលេងកីឡាទេ លេងតែស្លុត

Is the jackpot still growing?|大奖池还在涨吗？|क्या जैकपॉट अभी भी बढ़ रहा है?|Lumalaki pa ba ang jackpot?|O jackpot ainda está crescendo?|Jackpotnya masih naik?|هل ما زال الجاكبوت يكبر؟|¿Sigue creciendo el jackpot?|Jackpot vẫn đang tăng à?|แจ็กพอตยังโตอยู่ไหม|ជេកផតនៅតែកើនឡើងទេ?
Yes, have a look at the jackpot tab|是的，去看看大奖页面|हाँ, जैकपॉट टैब देखो|Oo, silipin mo ang jackpot tab|Sim, dá uma olhada na aba do jackpot|Iya, lihat saja tab jackpot|نعم، ألقِ نظرة على صفحة الجاكبوت|Sí, mira la pestaña del jackpot|Ừ, xem tab jackpot đi|ใช่ ดูที่แท็บแจ็กพอตสิ|បាទ មើលផ្ទាំងជេកផត
One day it will be mine|总有一天是我的|एक दिन मेरा होगा|Balang araw akin 'yan|Um dia vai ser meu|Suatu hari jadi milikku|يومًا ما سيكون لي|Algún día será mío|Một ngày nào đó nó là của mình|สักวันต้องเป็นของเรา|ថ្ងៃណាមួយវានឹងក្លាយជារបស់ខ្ញុំ

I am done for today, stopped while ahead|今天到此为止，见好就收|आज के लिए बस, जीतते हुए रुक गया|Tama na muna ngayon, tumigil habang panalo|Por hoje chega, parei no lucro|Cukup untuk hari ini, berhenti selagi untung|يكفي اليوم، توقفت وأنا رابح|Por hoy basta, paré ganando|Hôm nay đủ rồi, dừng khi đang lãi|วันนี้พอแล้ว หยุดตอนกำไร|ថ្ងៃនេះប៉ុណ្ណឹងហើយ ឈប់ពេលកំពុងចំណេញ
Smart move, good night!|明智，晚安！|समझदारी, शुभ रात्रि!|Tama 'yan, good night!|Esperto, boa noite!|Pintar, selamat malam!|تصرف ذكي، تصبح على خير!|Bien hecho, ¡buenas noches!|Khôn đấy, ngủ ngon!|ฉลาดมาก ฝันดีนะ!|ឆ្លាតណាស់ រាត្រីសួស្តី!
See you tomorrow|明天见|कल मिलते हैं|Kita-kits bukas|Até amanhã|Sampai besok|أراك غدًا|Nos vemos mañana|Hẹn mai gặp|เจอกันพรุ่งนี้|ជួបគ្នាថ្ងៃស្អែក

First time here, any advice?|第一次来，有什么建议吗？|पहली बार आया हूँ, कोई सलाह?|Unang beses ko rito, may payo ba?|Primeira vez aqui, alguma dica?|Baru pertama di sini, ada saran?|أول مرة هنا، أي نصيحة؟|Primera vez aquí, ¿algún consejo?|Lần đầu ở đây, có lời khuyên nào không?|มาครั้งแรก มีคำแนะนำไหม|មកលើកដំបូង មានដំបូន្មានទេ?
Set a limit and stick to it|设个上限，守住它|एक सीमा तय करो और उसी पर रहो|Magtakda ng limit at sundin mo|Defina um limite e respeite|Pasang batas dan patuhi|ضع حدًا والتزم به|Ponte un límite y respétalo|Đặt giới hạn và giữ đúng nó|ตั้งงบไว้แล้วทำตามนั้น|កំណត់ដែនកំណត់ ហើយគោរពតាមវា
Try the demo first, it costs nothing|先试玩，不花钱|पहले डेमो खेलो, मुफ़्त है|Subukan muna ang demo, libre 'yon|Testa a demo primeiro, é de graça|Coba demo dulu, gratis|جرّب النسخة التجريبية أولًا، مجانية|Prueba la demo primero, es gratis|Thử bản demo trước đi, miễn phí mà|ลองเดโมก่อน ไม่เสียเงิน|សាកល្បងដេម៉ូសិន ឥតគិតថ្លៃ
`
  .trim()
  .split('\n\n')
  .map((topic) => topic.split('\n').map(inLanguages))

/** Answers to a message or an event. */
export const REACTIONS = {
  hello: inLanguages('Hello!|你好！|नमस्ते!|Kumusta!|Olá!|Halo!|مرحبا!|¡Hola!|Xin chào!|สวัสดี!|សួស្តី!'),
  thanks: inLanguages(
    'Thank you!|谢谢！|धन्यवाद!|Salamat!|Obrigado!|Terima kasih!|شكرا!|¡Gracias!|Cảm ơn!|ขอบคุณ!|អរគុណ!',
  ),
  luck: inLanguages(
    'Good luck!|祝你好运！|शुभकामनाएँ!|Good luck!|Boa sorte!|Semoga beruntung!|حظًا سعيدًا!|¡Buena suerte!|Chúc may mắn!|โชคดีนะ!|សំណាងល្អ!',
  ),
  bravo: inLanguages(
    'Well played!|玩得好！|बहुत बढ़िया!|Ang galing!|Mandou bem!|Mantap!|أحسنت!|¡Bien jugado!|Chơi hay lắm!|เล่นได้ดี!|លេងបានល្អ!',
  ),
  welcome: inLanguages(
    'You are welcome|不客气|आपका स्वागत है|Walang anuman|De nada|Sama-sama|على الرحب والسعة|De nada|Không có gì|ด้วยความยินดี|មិនអីទេ',
  ),
  rain: inLanguages(
    'Thanks for the rain!|谢谢红包雨！|पैसों की बारिश के लिए धन्यवाद!|Salamat sa ulan ng pera!|Valeu pela chuva!|Makasih hujan uangnya!|شكرًا على المطر!|¡Gracias por la lluvia!|Cảm ơn cơn mưa tiền nhé!|ขอบคุณสำหรับฝนเงิน!|អរគុណសម្រាប់ភ្លៀងលុយ!',
  ),
  unsure: inLanguages(
    'Good question, I would like to know that too|好问题，我也想知道|अच्छा सवाल, मैं भी जानना चाहूँगा|Magandang tanong, gusto ko ring malaman|Boa pergunta, também queria saber|Pertanyaan bagus, aku juga mau tahu|سؤال جيد، أود أن أعرف أيضًا|Buena pregunta, yo también quisiera saber|Câu hỏi hay, mình cũng muốn biết|คำถามดี เราก็อยากรู้เหมือนกัน|សំណួរល្អ ខ្ញុំក៏ចង់ដឹងដែរ',
  ),
  agree: inLanguages(
    'Haha, so true|哈哈，太对了|हाहा, बिल्कुल सही|Haha, totoo iyan|Haha, verdade|Haha, benar banget|هاها، صحيح تمامًا|Jaja, muy cierto|Haha, chuẩn luôn|ฮ่าๆ จริงมาก|ហាហា ត្រូវមែន',
  ),
}

/**
 * All phrases that `translate` can recognise, conversations before reactions. The first match
 * wins, so this order decides where two patterns fit the same text. The same wording twice in one
 * phrase, like "De nada" in Portuguese and Spanish, does no harm, as both lead to the same phrase.
 */
const ALL = [...TOPICS.flat(), ...Object.values(REACTIONS)]

/**
 * A name without a value becomes an empty string, so no braces reach the chat. The replacement is
 * a function, which puts a value in as it is: a "$" in the name of a game has no special meaning,
 * and braces in a value are not filled in again.
 */
const filled = (text: string, values: Record<string, string | undefined>) =>
  text.replace(/\{(\w+)\}/g, (_, name: string) => values[name] ?? '')

/** A phrase in one language. `values` replace the names in braces. */
export const say = (phrase: Phrase, language: string, values: Record<string, string> = {}) =>
  filled((phrase.find((one) => one.language === language) ?? phrase[0]!).text, values)

/**
 * Built by the first call of `translate` that gets a known language, then kept. One list serves
 * all target languages, because a pattern only finds the phrase and not the language to answer in.
 * The patterns have no `g` flag, so `exec` keeps no position in them and they can be used again
 * and again.
 */
let patterns: { pattern: RegExp; phrase: Phrase }[] | undefined

/**
 * Makes a pattern that fits a whole text, in capitals or small letters, with any number of closing
 * marks or none. A longer message that merely contains the phrase doesn't fit.
 */
const patternOf = (text: string) => {
  // Special signs are escaped first; done later, that would also spoil the groups put in here.
  // Braces are left alone in that step, so that the second one still finds the names. "Anyone else
  // on {game} tonight?" becomes "Anyone else on (?<game>.+) tonight\?". A name may stand only once
  // in a text, because two groups of the same name make the pattern invalid.
  const escaped = text.replace(/[.*+?^$()|[\]\\]/g, '\\$&').replace(/\{(\w+)\}/g, '(?<$1>.+)')
  // Takes the closing marks off the phrase and allows any of them instead. A question mark has
  // been escaped by now, so its backslash has to go with it; left behind, it would escape the
  // bracket that follows. "growing\?" ends up as "growing[.!?。！？]*$", which fits "growing",
  // "growing?" and "growing?!".
  return new RegExp(`^${escaped.replace(/(?:\\?[.!?。！？¡¿]+)$/, '')}[.!?。！？]*$`, 'i')
}

/**
 * Translates the phrases of this file; `null` for all other texts. Keeps "@name" at the start and emoji at the end.
 */
export function translate(text: string, language: string): string | null {
  // Without this check, `say` would answer an unknown language with the first text of the phrase,
  // and the caller would take that for a translation.
  if (!LANGUAGES.some((one) => one === language)) return null
  patterns ??= ALL.flatMap((phrase) => phrase.map((one) => ({ pattern: patternOf(one.text), phrase })))
  const [, to = '', said = '', end = ''] =
    /^(@\S+ )?(.*?)((?:\s*\p{Extended_Pictographic}\uFE0F?)*)$/su.exec(text.trim()) ?? []
  for (const { pattern, phrase } of patterns) {
    // The source language plays no part, and it may even be the target. "thank you", translated
    // into English, comes back as "Thank you!", with the capital and the mark of the table.
    const found = pattern.exec(said)
    // The groups carry the name of the game and the number over into the other language. A phrase
    // without braces has no groups, and then `say` uses its empty default.
    if (found) return to + say(phrase, language, found.groups) + end
  }
  return null
}

/** Whether a text contains a phrase, in any language. */
export const isSaid = (phrase: Phrase, text: string) =>
  phrase.some((one) => text.toLowerCase().includes(one.text.toLowerCase().replace(/[!！¡]/g, '')))
