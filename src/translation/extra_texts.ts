export interface ExtraTexts {
  home_multiple_new1: string
  wallet_multiple_withdrawal_maintainSubTitle: string
}

/** Texts that pages need and the catalogues don't hold, by language. */
export const extraTexts: Record<string, ExtraTexts> = {
  en: {
    home_multiple_new1: 'New',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Withdrawals are under maintenance. You can withdraw again when the countdown ends.',
  },
  hi: {
    home_multiple_new1: 'नए',
    wallet_multiple_withdrawal_maintainSubTitle:
      'निकासी का रखरखाव चल रहा है। उलटी गिनती पूरी होने पर आप फिर से निकासी कर सकेंगे।',
  },
  fil: {
    home_multiple_new1: 'Bago',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Nasa maintenance ang pag-withdraw. Makakapag-withdraw ka ulit pagkatapos ng countdown.',
  },
  pt: {
    home_multiple_new1: 'Novos',
    wallet_multiple_withdrawal_maintainSubTitle:
      'As retiradas estão em manutenção. Você poderá retirar de novo quando a contagem regressiva terminar.',
  },
  id: {
    home_multiple_new1: 'Baru',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Penarikan sedang dalam pemeliharaan. Anda dapat menarik dana lagi setelah hitungan mundur selesai.',
  },
  ar: {
    home_multiple_new1: 'جديد',
    wallet_multiple_withdrawal_maintainSubTitle:
      'السحب قيد الصيانة حاليًا. يمكنك السحب مجددًا عند انتهاء العد التنازلي.',
  },
  es: {
    home_multiple_new1: 'Nuevos',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Los retiros están en mantenimiento. Podrá retirar de nuevo cuando termine la cuenta regresiva.',
  },
  vi: {
    home_multiple_new1: 'Mới',
    wallet_multiple_withdrawal_maintainSubTitle:
      'Tính năng rút tiền đang được bảo trì. Bạn có thể rút tiền trở lại khi hết thời gian đếm ngược.',
  },
  th: {
    home_multiple_new1: 'ใหม่',
    wallet_multiple_withdrawal_maintainSubTitle:
      'ระบบถอนเงินอยู่ระหว่างการบำรุงรักษา คุณจะถอนเงินได้อีกครั้งเมื่อการนับถอยหลังสิ้นสุดลง',
  },
  km: {
    home_multiple_new1: 'ថ្មី',
    wallet_multiple_withdrawal_maintainSubTitle:
      'ការដកប្រាក់កំពុងស្ថិតក្នុងការថែទាំ។ អ្នកអាចដកប្រាក់ម្ដងទៀតនៅពេលការរាប់ថយក្រោយបញ្ចប់។',
  },
  zh_CN: {
    home_multiple_new1: '最新',
    wallet_multiple_withdrawal_maintainSubTitle: '提款功能正在维护中，倒计时结束后即可再次提款。',
  },
}
