/**
 * Holds seven interface texts in eleven languages, as one record of texts per language code. The
 * interface fixes the keys: a language that lacks one or misspells one fails the type check, so a
 * new key has to be written for every language at once. The outer record accepts any string as a
 * language, so the type check doesn't notice when a whole language is absent. Chinese is stored
 * under "zh_CN" and the others under a bare code such as "pt", and a lookup needs exactly that
 * form: "zh" finds nothing. The texts have no placeholders and can be shown as they are.
 */
export interface ExtraTexts {
  /**
   * A full sentence that doesn't say what is missing or why, so it fits any kind of content. It
   * ends with the full stop of its script, such as "।" in Hindi and "។" in Khmer; Thai has none.
   */
  common_not_shown_here: string
  /**
   * Names both the action and its purpose, so it only makes sense to a player who is signed out
   * and only next to sports betting. Another game needs a text of its own.
   */
  casino_sports_login: string
  /**
   * Portuguese and Spanish use the masculine plural here ("Novos", "Nuevos"), which the English
   * "New" doesn't reveal. The text therefore suits a group of several things, and not a single
   * item or a feminine noun.
   */
  home_multiple_new1: string
  /**
   * The period of 180 days is part of the text in each language, not a value filled in at run
   * time. If the period of the query changes, all eleven texts have to change with it, or the
   * player is told the wrong range.
   */
  home_multiple_no_records: string
  /**
   * Refers to a countdown but holds no time itself, so it has to be shown together with one.
   * Without it, the player couldn't tell when withdrawals are possible again.
   */
  wallet_multiple_withdrawal_maintainSubTitle: string
  /**
   * Offers two ways, the camera and a picture from the gallery, so the page that shows it has to
   * support both. Unlike the sentences above, it has no closing full stop in any language.
   */
  wallet_multiple_withdrawal_scanTips: string
  /**
   * Promises that scanning starts by itself once the code is inside the box, so it doesn't fit a
   * scanner that waits for a button. Arabic and Chinese write out the term instead of using the
   * letters "QR", so a search for "QR" misses them.
   */
  wallet_multiple_withdrawal_scanLabel: string
}

/** Texts that pages need and the catalogues don't hold, by language. */
export const extraTexts: Record<string, ExtraTexts> = {
  en: {
    common_not_shown_here: 'This can’t be shown here.',
    casino_sports_login: 'Sign in to bet on sports.',
    home_multiple_new1: 'New',
    home_multiple_no_records: 'No records found in the last 180 days',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Withdrawals are under maintenance. You can withdraw again when the countdown ends.',
    wallet_multiple_withdrawal_scanTips:
      'Scan your wallet’s QR code, or pick a picture of it from your gallery',
    wallet_multiple_withdrawal_scanLabel: 'Place the QR code inside the box to scan automatically',
  },
  hi: {
    common_not_shown_here: 'इसे यहाँ नहीं दिखाया जा सकता।',
    casino_sports_login: 'खेलों पर दांव लगाने के लिए साइन इन करें।',
    home_multiple_new1: 'नए',
    home_multiple_no_records: 'पिछले 180 दिनों में कोई रिकॉर्ड नहीं मिला',
    wallet_multiple_withdrawal_maintainSubTitle:
      'निकासी का रखरखाव चल रहा है। उलटी गिनती पूरी होने पर आप फिर से निकासी कर सकेंगे।',
    wallet_multiple_withdrawal_scanTips: 'अपने वॉलेट का QR कोड स्कैन करें या गैलरी से उसकी तस्वीर चुनें',
    wallet_multiple_withdrawal_scanLabel: 'अपने आप स्कैन करने के लिए QR कोड को बॉक्स के अंदर रखें',
  },
  fil: {
    common_not_shown_here: 'Hindi ito maipapakita rito.',
    casino_sports_login: 'Mag-sign in para tumaya sa sports.',
    home_multiple_new1: 'Bago',
    home_multiple_no_records: 'Walang nakitang rekord sa nakalipas na 180 araw',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Nasa maintenance ang pag-withdraw. Makakapag-withdraw ka ulit pagkatapos ng countdown.',
    wallet_multiple_withdrawal_scanTips:
      'I-scan ang QR code ng wallet mo, o pumili ng larawan nito mula sa gallery',
    wallet_multiple_withdrawal_scanLabel: 'Ilagay ang QR code sa loob ng kahon para awtomatikong ma-scan',
  },
  pt: {
    common_not_shown_here: 'Isto não pode ser exibido aqui.',
    casino_sports_login: 'Entre para apostar em esportes.',
    home_multiple_new1: 'Novos',
    home_multiple_no_records: 'Nenhum registro encontrado nos últimos 180 dias',
    wallet_multiple_withdrawal_maintainSubTitle:
      'As retiradas estão em manutenção. Você poderá retirar de novo quando a contagem regressiva terminar.',
    wallet_multiple_withdrawal_scanTips:
      'Escaneie o código QR da sua carteira ou escolha uma foto dele na galeria',
    wallet_multiple_withdrawal_scanLabel:
      'Coloque o código QR dentro do quadro para escanear automaticamente',
  },
  id: {
    common_not_shown_here: 'Ini tidak dapat ditampilkan di sini.',
    casino_sports_login: 'Masuk untuk bertaruh olahraga.',
    home_multiple_new1: 'Baru',
    home_multiple_no_records: 'Tidak ada catatan dalam 180 hari terakhir',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Penarikan sedang dalam pemeliharaan. Anda dapat menarik dana lagi setelah hitungan mundur selesai.',
    wallet_multiple_withdrawal_scanTips: 'Pindai kode QR dompet Anda, atau pilih gambarnya dari galeri',
    wallet_multiple_withdrawal_scanLabel: 'Letakkan kode QR di dalam kotak untuk memindai otomatis',
  },
  ar: {
    common_not_shown_here: 'لا يمكن عرض هذا هنا.',
    casino_sports_login: 'سجّل الدخول للمراهنة على الرياضة.',
    home_multiple_new1: 'جديد',
    home_multiple_no_records: 'لا توجد سجلات في آخر 180 يومًا',
    wallet_multiple_withdrawal_maintainSubTitle:
      'السحب قيد الصيانة حاليًا. يمكنك السحب مجددًا عند انتهاء العد التنازلي.',
    wallet_multiple_withdrawal_scanTips: 'امسح رمز الاستجابة السريعة لمحفظتك، أو اختر صورة له من المعرض',
    wallet_multiple_withdrawal_scanLabel: 'ضع رمز الاستجابة السريعة داخل المربع لمسحه تلقائيًا',
  },
  es: {
    common_not_shown_here: 'Esto no se puede mostrar aquí.',
    casino_sports_login: 'Inicie sesión para apostar en deportes.',
    home_multiple_new1: 'Nuevos',
    home_multiple_no_records: 'No hay registros en los últimos 180 días',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Los retiros están en mantenimiento. Podrá retirar de nuevo cuando termine la cuenta regresiva.',
    wallet_multiple_withdrawal_scanTips:
      'Escanee el código QR de su billetera o elija una foto de él en la galería',
    wallet_multiple_withdrawal_scanLabel:
      'Coloque el código QR dentro del recuadro para escanearlo automáticamente',
  },
  vi: {
    common_not_shown_here: 'Không thể hiển thị nội dung này tại đây.',
    casino_sports_login: 'Đăng nhập để cược thể thao.',
    home_multiple_new1: 'Mới',
    home_multiple_no_records: 'Không có bản ghi nào trong 180 ngày qua',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Tính năng rút tiền đang được bảo trì. Bạn có thể rút tiền trở lại khi hết thời gian đếm ngược.',
    wallet_multiple_withdrawal_scanTips: 'Quét mã QR của ví, hoặc chọn ảnh mã từ thư viện',
    wallet_multiple_withdrawal_scanLabel: 'Đặt mã QR vào trong khung để tự động quét',
  },
  th: {
    common_not_shown_here: 'ไม่สามารถแสดงเนื้อหานี้ที่นี่ได้',
    casino_sports_login: 'เข้าสู่ระบบเพื่อเดิมพันกีฬา',
    home_multiple_new1: 'ใหม่',
    home_multiple_no_records: 'ไม่พบบันทึกใน 180 วันที่ผ่านมา',
    wallet_multiple_withdrawal_maintainSubTitle:
      'ระบบถอนเงินอยู่ระหว่างการบำรุงรักษา คุณจะถอนเงินได้อีกครั้งเมื่อการนับถอยหลังสิ้นสุดลง',
    wallet_multiple_withdrawal_scanTips: 'สแกน QR โค้ดของกระเป๋าเงิน หรือเลือกรูปจากแกลเลอรี',
    wallet_multiple_withdrawal_scanLabel: 'วาง QR Code ไว้ในกรอบเพื่อสแกนอัตโนมัติ',
  },
  km: {
    common_not_shown_here: 'មិនអាចបង្ហាញវានៅទីនេះបានទេ។',
    casino_sports_login: 'ចូលគណនីដើម្បីភ្នាល់កីឡា។',
    home_multiple_new1: 'ថ្មី',
    home_multiple_no_records: 'រកមិនឃើញកំណត់ត្រាក្នុងរយៈពេល 180 ថ្ងៃចុងក្រោយ',
    wallet_multiple_withdrawal_maintainSubTitle:
      'ការដកប្រាក់កំពុងស្ថិតក្នុងការថែទាំ។ អ្នកអាចដកប្រាក់ម្ដងទៀតនៅពេលការរាប់ថយក្រោយបញ្ចប់។',
    wallet_multiple_withdrawal_scanTips: 'ស្កេនកូដ QR នៃកាបូបរបស់អ្នក ឬជ្រើសរូបភាពរបស់វាពីវិចិត្រសាល',
    wallet_multiple_withdrawal_scanLabel: 'ដាក់កូដ QR ក្នុងប្រអប់ដើម្បីស្កេនដោយស្វ័យប្រវត្តិ',
  },
  zh_CN: {
    common_not_shown_here: '无法在此处显示此内容。',
    casino_sports_login: '登录后即可投注体育赛事。',
    home_multiple_new1: '最新',
    home_multiple_no_records: '最近180天内没有记录',
    wallet_multiple_withdrawal_maintainSubTitle: '提款功能正在维护中，倒计时结束后即可再次提款。',
    wallet_multiple_withdrawal_scanTips: '扫描钱包的二维码，或从相册中选择二维码图片',
    wallet_multiple_withdrawal_scanLabel: '将二维码放入框内即可自动扫描',
  },
}
