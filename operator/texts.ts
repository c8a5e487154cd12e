/*
 * Holds the wording of the operator's web pages in all languages and hands out one page in one
 * language. The texts have two sources: `shared` takes them from the app's translation files, and
 * `inLanguages` splits a line written here, with one part per language between the bars. Both
 * kinds end up side by side in `texts`, and `textsOf` passes either to `textIn`, so they must have
 * the same form. Everything is read and built once, on import, so a change in a translation file
 * shows only after a restart. `catalogues` has to come first, because `shared` already reads it
 * while `texts` is being built.
 */
import { readFileSync } from 'node:fs'
import type en from '../src/translation/en.json'
import { inLanguages, LANGUAGES, textIn } from './games/tabs'

/**
 * Loads one catalogue for each entry of `LANGUAGES`, in that order, and `shared` keeps the order
 * in its lists. Reading is synchronous, so that the catalogues are complete before the next
 * statement runs. A file that is absent or holds invalid JSON throws here and makes the import of
 * this module fail, instead of leaving a page without texts later. A language added to `LANGUAGES`
 * therefore needs its translation file at once, and a further part in the lines for `inLanguages`.
 */
const catalogues = LANGUAGES.map((language) => {
  // Resolved against the location of this module and not the working directory, so the server can
  // be started from any folder. The file is named after the language code, so that `en` leads to
  // `en.json`; only `zh` differs, whose texts are in `zh_CN.json`.
  const file = new URL(`../src/translation/${language === 'zh' ? 'zh_CN' : language}.json`, import.meta.url)
  // The cast gives all languages the keys of the English file, but nothing checks this at run
  // time. If another language lacks a key that `shared` asks for, the code still compiles, and
  // `texts[key]` is undefined, so that `replace` throws while `texts` is being built. A key used
  // there must therefore exist in each language's file. The import of `en.json` at the top is for
  // types only and vanishes at run time, which is why English is read from disk like the others.
  return { language, texts: JSON.parse(readFileSync(file, 'utf8')) as typeof en }
})
/** A text from the app's own catalogues, in all languages. Labels lose their colon, which tables don't need. */
const shared = (key: keyof typeof en) =>
  catalogues.map(({ language, texts }) => ({ language, text: texts[key].replace(/[:：៖]$/, '') }))

/** The texts of the operator's web pages, by page. */
const texts = {
  offers: {
    leastDeposit: shared('wallet_minimum_deposit'),
    bonus: shared('common_bonus'),
    limit: shared('wallet_bonus_limit'),
    turnover: shared('wallet_turnover'),
    pool: shared('jackpot_multiple_prizePool'),
    hidden: shared('jackpot_mystery_man'),
    level: shared('common_level'),
    experience: shared('vip_exp'),
    rate: shared('vip_exp_rate'),
  },
  sports: {
    mine: shared('home_bets_my_bets'),
    balance: shared('wallet_my_balance'),
    bet: shared('common_bet'),
    payout: shared('home_bets_payout'),
    open: shared('common_in_progress'),
    won: shared('common_won'),
    lost: inLanguages('Lost|输|हारा|Talo|Perdeu|Kalah|خسرت|Perdiste|Đã thua|แพ้|បានចាញ់'),
    draw: inLanguages('Draw|平局|ड्रॉ|Tabla|Empate|Seri|تعادل|Empate|Hòa|เสมอ|ស្មើ'),
    live: inLanguages('Live|进行中|लाइव|Live|Ao vivo|Langsung|مباشر|En vivo|Trực tiếp|กำลังแข่ง|កំពុងប្រកួត'),
    next: inLanguages(
      'Upcoming|即将开始|आगामी|Susunod|Próximos|Berikutnya|القادمة|Próximos|Sắp diễn ra|คู่ถัดไป|បន្ទាប់',
    ),
    placed: inLanguages(
      'Your bet is placed. Good luck!|投注成功，祝您好运！|आपका दांव लग गया। शुभकामनाएं!|Nakataya ka na. Good luck!|Aposta feita. Boa sorte!|Taruhan Anda terpasang. Semoga beruntung!|تم وضع رهانك. حظًا سعيدًا!|Apuesta hecha. ¡Buena suerte!|Đã đặt cược. Chúc may mắn!|วางเดิมพันแล้ว ขอให้โชคดี!|បានភ្នាល់ហើយ។ សូមសំណាងល្អ!',
    ),
    offline: shared('popup_newWork_tips'),
    waiting: inLanguages(
      'Offline. Your bet goes out once you are back.|网络已断开，恢复后自动投注。|आप ऑफ़लाइन हैं। लौटते ही दांव लग जाएगा।|Offline ka. Itataya ito pagbalik ng koneksyon.|Sem conexão. A aposta segue quando ela voltar.|Anda offline. Taruhan dikirim saat tersambung lagi.|أنت غير متصل. سيُرسل رهانك عند عودة الاتصال.|Sin conexión. Tu apuesta saldrá cuando vuelva.|Mất kết nối. Cược sẽ được gửi khi có mạng lại.|ออฟไลน์อยู่ จะส่งเดิมพันเมื่อกลับมาออนไลน์|គ្មានបណ្តាញ។ ការភ្នាល់នឹងផ្ញើពេលភ្ជាប់វិញ។',
    ),
    // Error messages, by the English text that the operator sends.
    'Insufficient balance': inLanguages(
      'Insufficient balance|余额不足|बैलेंस कम है|Kulang ang balanse|Saldo insuficiente|Saldo tidak cukup|الرصيد غير كافٍ|Saldo insuficiente|Số dư không đủ|ยอดเงินไม่พอ|សមតុល្យមិនគ្រប់គ្រាន់',
    ),
    'This match has begun': inLanguages(
      'This match has begun|比赛已经开始|मैच शुरू हो चुका है|Nagsimula na ang laban|A partida já começou|Pertandingan sudah dimulai|بدأت المباراة|El partido ya empezó|Trận đấu đã bắt đầu|การแข่งขันเริ่มแล้ว|ការប្រកួតបានចាប់ផ្តើមហើយ',
    ),
  },
  tutorials: {
    title: inLanguages(
      'How to pay with {way}|如何使用 {way} 付款|{way} से भुगतान कैसे करें|Paano magbayad gamit ang {way}|Como pagar com {way}|Cara membayar dengan {way}|كيفية الدفع عبر {way}|Cómo pagar con {way}|Cách thanh toán bằng {way}|วิธีชำระเงินด้วย {way}|របៀបបង់ប្រាក់តាម {way}',
    ),
    choose: inLanguages(
      'Choose an amount in your wallet and submit it.|在钱包中选择金额并提交。|वॉलेट में राशि चुनें और सबमिट करें।|Pumili ng halaga sa wallet mo at isumite ito.|Escolha um valor na carteira e envie.|Pilih jumlah di dompet Anda lalu kirim.|اختر مبلغًا في محفظتك وأرسله.|Elige un monto en tu billetera y envíalo.|Chọn số tiền trong ví rồi gửi đi.|เลือกจำนวนเงินในกระเป๋าเงินแล้วกดส่ง|ជ្រើសចំនួនទឹកប្រាក់ក្នុងកាបូប ហើយបញ្ជូន។',
    ),
    confirm: inLanguages(
      'Confirm the payment in {way}.|在 {way} 中确认付款。|{way} में भुगतान की पुष्टि करें।|Kumpirmahin ang bayad sa {way}.|Confirme o pagamento em {way}.|Konfirmasi pembayaran di {way}.|أكّد الدفع في {way}.|Confirma el pago en {way}.|Xác nhận thanh toán trong {way}.|ยืนยันการชำระเงินใน {way}|បញ្ជាក់ការបង់ប្រាក់ក្នុង {way}។',
    ),
    arrives: inLanguages(
      'Your balance grows within a minute.|一分钟内即可到账。|एक मिनट में आपका बैलेंस बढ़ जाता है।|Madaragdagan ang balanse mo sa loob ng isang minuto.|Seu saldo aumenta em até um minuto.|Saldo Anda bertambah dalam semenit.|يزداد رصيدك خلال دقيقة.|Tu saldo aumenta en un minuto.|Số dư của bạn tăng trong vòng một phút.|ยอดเงินจะเพิ่มภายในหนึ่งนาที|សមតុល្យរបស់អ្នកកើនឡើងក្នុងមួយនាទី។',
    ),
  },
  support: {
    title: shared('user_live_support'),
    send: shared('auth_multiple_send'),
    write: inLanguages(
      'Write a message|输入消息|संदेश लिखें|Magsulat ng mensahe|Escreva uma mensagem|Tulis pesan|اكتب رسالة|Escribe un mensaje|Viết tin nhắn|พิมพ์ข้อความ|សរសេរសារ',
    ),
    hello: inLanguages(
      'Hello! I am the sample assistant of the stand-in operator. What can I do for you?|您好！我是示例运营商的演示助手。有什么可以帮您？|नमस्ते! मैं नमूना ऑपरेटर का डेमो सहायक हूं। मैं क्या मदद करूं?|Kumusta! Ako ang halimbawang assistant ng operator na ito. Ano ang maitutulong ko?|Olá! Sou o assistente de exemplo desta operadora de teste. Como posso ajudar?|Halo! Saya asisten contoh dari operator uji coba ini. Ada yang bisa saya bantu?|مرحبًا! أنا المساعد التجريبي لهذا المشغّل النموذجي. كيف أساعدك؟|¡Hola! Soy el asistente de muestra de este operador de prueba. ¿En qué puedo ayudarte?|Xin chào! Tôi là trợ lý mẫu của nhà điều hành thử nghiệm. Tôi có thể giúp gì?|สวัสดี! ฉันคือผู้ช่วยตัวอย่างของผู้ให้บริการจำลอง มีอะไรให้ช่วยไหม|សួស្តី! ខ្ញុំជាជំនួយការគំរូរបស់ប្រតិបត្តិករសាកល្បង។ តើខ្ញុំអាចជួយអ្វីបាន?',
    ),
    unknown: inLanguages(
      'I only know the answers to the questions above the field.|我只能回答输入框上方的问题。|मुझे सिर्फ़ ऊपर दिए सवालों के जवाब पता हैं।|Mga tanong lang sa itaas ng field ang kaya kong sagutin.|Só sei responder às perguntas acima do campo.|Saya hanya tahu jawaban untuk pertanyaan di atas kolom ini.|أعرف فقط إجابات الأسئلة التي فوق الحقل.|Solo sé responder las preguntas de arriba.|Tôi chỉ trả lời được các câu hỏi phía trên ô nhập.|ฉันตอบได้เฉพาะคำถามที่อยู่เหนือช่องนี้|ខ្ញុំឆ្លើយបានតែសំណួរខាងលើប្រអប់នេះ។',
    ),
    deposit: inLanguages(
      'My deposit has not arrived|我的存款没有到账|मेरी जमा राशि नहीं आई|Hindi pa dumarating ang deposito ko|Meu depósito não caiu|Deposit saya belum masuk|لم يصل إيداعي|Mi depósito no ha llegado|Tiền gửi của tôi chưa đến|เงินฝากของฉันยังไม่เข้า|ប្រាក់ដាក់របស់ខ្ញុំមិនទាន់ចូល',
    ),
    depositAnswer: inLanguages(
      'Most deposits arrive within a minute, bank transfers within two hours. Wallet → Record shows where yours stands.|大多数存款一分钟内到账，银行转账两小时内到账。可在“钱包 → 记录”中查看进度。|ज़्यादातर जमा एक मिनट में और बैंक ट्रांसफ़र दो घंटे में पहुंच जाते हैं। स्थिति वॉलेट → रिकॉर्ड में दिखती है।|Karamihan ay dumarating sa loob ng isang minuto, at ang bank transfer sa loob ng dalawang oras. Makikita ang sa iyo sa Wallet → Talaan.|A maioria cai em um minuto; transferências bancárias, em até duas horas. Veja o seu em Carteira → Histórico.|Sebagian besar deposit masuk dalam semenit, transfer bank dalam dua jam. Lihat statusnya di Dompet → Riwayat.|تصل معظم الإيداعات خلال دقيقة، والتحويلات البنكية خلال ساعتين. تابع إيداعك في محفظة ← السجل.|La mayoría llega en un minuto; las transferencias bancarias, en dos horas. Mira el tuyo en Billetera → Historial.|Hầu hết tiền gửi đến trong một phút, chuyển khoản ngân hàng trong hai giờ. Xem trạng thái tại Ví → Lịch sử.|ส่วนใหญ่เข้าภายในหนึ่งนาที โอนผ่านธนาคารภายในสองชั่วโมง ดูสถานะได้ที่ กระเป๋าเงิน → ประวัติ|ភាគច្រើនចូលក្នុងមួយនាទី ការផ្ទេរតាមធនាគារក្នុងពីរម៉ោង។ សូមមើលនៅ កាបូប → កំណត់ត្រា។',
    ),
    withdrawal: inLanguages(
      'How long does a withdrawal take?|提款需要多久？|निकासी में कितना समय लगता है?|Gaano katagal ang withdrawal?|Quanto tempo leva uma retirada?|Berapa lama penarikan diproses?|كم يستغرق السحب؟|¿Cuánto tarda un retiro?|Rút tiền mất bao lâu?|ถอนเงินใช้เวลานานแค่ไหน|ការដកប្រាក់ត្រូវការពេលប៉ុន្មាន?',
    ),
    withdrawalAnswer: inLanguages(
      'E-wallets take up to 30 minutes, banks one working day. A first withdrawal waits until your identity is confirmed.|电子钱包最多 30 分钟，银行需一个工作日。首次提款须先完成身份验证。|ई-वॉलेट में 30 मिनट तक और बैंक में एक कार्यदिवस लगता है। पहली निकासी पहचान की पुष्टि के बाद होती है।|Hanggang 30 minuto sa e-wallet, isang araw ng trabaho sa bangko. Ang unang withdrawal ay naghihintay na makumpirma ang pagkakakilanlan mo.|Carteiras digitais levam até 30 minutos; bancos, um dia útil. A primeira retirada espera a confirmação da sua identidade.|Dompet digital hingga 30 menit, bank satu hari kerja. Penarikan pertama menunggu identitas Anda dikonfirmasi.|المحافظ الإلكترونية حتى 30 دقيقة، والبنوك يوم عمل واحد. أول سحب ينتظر تأكيد هويتك.|Las billeteras digitales tardan hasta 30 minutos; los bancos, un día hábil. El primer retiro espera a que se confirme tu identidad.|Ví điện tử mất tối đa 30 phút, ngân hàng một ngày làm việc. Lần rút đầu tiên cần xác minh danh tính trước.|อีวอลเล็ตไม่เกิน 30 นาที ธนาคารหนึ่งวันทำการ การถอนครั้งแรกต้องรอยืนยันตัวตน|កាបូបអេឡិចត្រូនិករហូតដល់ 30 នាទី ធនាគារមួយថ្ងៃធ្វើការ។ ការដកលើកដំបូងរង់ចាំការបញ្ជាក់អត្តសញ្ញាណ។',
    ),
    login: inLanguages(
      'I cannot log in|我无法登录|मैं लॉग इन नहीं कर पा रहा|Hindi ako maka-login|Não consigo entrar|Saya tidak bisa masuk|لا أستطيع تسجيل الدخول|No puedo iniciar sesión|Tôi không đăng nhập được|ฉันเข้าสู่ระบบไม่ได้|ខ្ញុំចូលគណនីមិនបាន',
    ),
    loginAnswer: inLanguages(
      'Tap “Forgot Password” on the login page. We send a code to your e-mail address or phone, and you choose a new password.|请在登录页点击“忘记密码”。我们会向您的邮箱或手机发送验证码，然后您可设置新密码。|लॉग इन पेज पर "पासवर्ड भूल गए" पर टैप करें। हम आपके ईमेल या फ़ोन पर कोड भेजेंगे, फिर नया पासवर्ड चुनें।|I-tap ang “Nakalimutan ang Password” sa login page. Magpapadala kami ng code sa email o telepono mo, at pipili ka ng bagong password.|Toque em “Esqueceu a senha” na página de login. Enviamos um código ao seu e-mail ou telefone, e você escolhe uma nova senha.|Ketuk “Lupa Kata Sandi” di halaman masuk. Kami mengirim kode ke email atau ponsel Anda, lalu Anda memilih kata sandi baru.|اضغط «هل نسيت كلمة المرور؟» في صفحة الدخول. نرسل رمزًا إلى بريدك أو هاتفك، ثم تختار كلمة مرور جديدة.|Toca “¿Olvidaste tu contraseña?” en la página de inicio de sesión. Te enviamos un código al correo o al teléfono, y eliges una nueva.|Chạm “Quên mật khẩu” ở trang đăng nhập. Chúng tôi gửi mã đến email hoặc điện thoại, rồi bạn chọn mật khẩu mới.|แตะ “ลืมรหัสผ่าน” ที่หน้าเข้าสู่ระบบ เราจะส่งรหัสไปที่อีเมลหรือโทรศัพท์ แล้วตั้งรหัสผ่านใหม่|ចុច “ភ្លេចពាក្យសម្ងាត់” នៅទំព័រចូល។ យើងផ្ញើលេខកូដទៅអ៊ីមែល ឬទូរស័ព្ទរបស់អ្នក រួចជ្រើសពាក្យសម្ងាត់ថ្មី។',
    ),
    person: inLanguages(
      'Talk to a person|联系人工客服|किसी व्यक्ति से बात करें|Makipag-usap sa tao|Falar com uma pessoa|Bicara dengan petugas|التحدث إلى موظف|Hablar con una persona|Nói chuyện với nhân viên|คุยกับเจ้าหน้าที่|និយាយជាមួយបុគ្គលិក',
    ),
    personAnswer: inLanguages(
      'Nobody sits here: this is the sample chat of the stand-in operator.|这里没有人工客服：这是示例运营商的演示聊天。|यहां कोई नहीं बैठा: यह नमूना ऑपरेटर की डेमो चैट है।|Walang tao rito: halimbawang chat lang ito ng operator.|Não há ninguém aqui: este é o chat de exemplo da operadora de teste.|Tidak ada petugas di sini: ini chat contoh dari operator uji coba.|لا يوجد أحد هنا: هذه محادثة تجريبية للمشغّل النموذجي.|Aquí no hay nadie: es el chat de muestra del operador de prueba.|Không có ai ở đây: đây là trò chuyện mẫu của nhà điều hành thử nghiệm.|ไม่มีเจ้าหน้าที่ที่นี่ นี่คือแชทตัวอย่างของผู้ให้บริการจำลอง|គ្មាននរណានៅទីនេះទេ៖ នេះជាការជជែកគំរូរបស់ប្រតិបត្តិករសាកល្បង។',
    ),
  },
}

/**
 * Keeps the names of the page's entries and replaces each list of translations by the single text
 * for `language`. Names may be whole phrases: on the page `sports`, an error message such as
 * 'Insufficient balance' is itself the key for its translation. Placeholders like `{way}` are not
 * filled in here, so the caller has to do that. `Object.fromEntries` forgets which names exist,
 * and the cast restores them, so that a misspelt name fails to compile. Each call builds a new
 * object, and changing it leaves `texts` as it was. A new entry in `texts` is available here
 * without further changes.
 */
export const textsOf = <Of extends keyof typeof texts>(page: Of, language: string) =>
  Object.fromEntries(
    Object.entries(texts[page]).map(([name, text]) => [name, textIn(text, language)]),
  ) as Record<keyof (typeof texts)[Of], string>
