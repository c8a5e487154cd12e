/**
 * Holds the fixed tables of payment methods and banks, and the lookups on them. A currency leads
 * to method codes, and a code leads to its name, colour and icon, in the order of this tuple, and
 * to its pictures. Banks hang on the currency alone. The codes tie the tables together, so they
 * must be spelled the same everywhere, including upper and lower case.
 */
type Method = [name: string, colour: string, icon: string]

/** Payment methods by their codes in the API. */
const METHODS: Record<string, Method> = {
  BANK: ['Bank transfer', '#3e6bb5', 'landmark'],
  GCash: ['GCash', '#1668e3', 'smartphone'],
  Maya: ['Maya', '#14a35f', 'smartphone'],
  GrabPay: ['GrabPay', '#0f9d58', 'wallet'],
  UPI: ['UPI', '#e07a2f', 'qr-code'],
  IMPS: ['IMPS', '#8d5bd1', 'zap'],
  PIX: ['PIX', '#26a69a', 'qr-code'],
  QRIS: ['QRIS', '#c84550', 'qr-code'],
  OVO: ['OVO', '#6b4bc0', 'wallet'],
  SHOPEEPAY: ['ShopeePay', '#e0592f', 'shopping-bag'],
  LINKAJA: ['LinkAja', '#d13a3a', 'link-2'],
  GOPAYDRIVER: ['GoPay Driver', '#1f9bd1', 'bike'],
  Nequi: ['Nequi', '#b5309a', 'smartphone'],
  CBU: ['CBU', '#4a8fc7', 'landmark'],
  Easypaisa: ['Easypaisa', '#2f9e5b', 'leaf'],
  JZ: ['JazzCash', '#c23b3b', 'flame'],
  sada: ['SadaPay', '#2aa394', 'wallet-cards'],
  BKASH: ['bKash', '#c9326f', 'send'],
  NAGAD: ['Nagad', '#d9622b', 'banknote'],
  ROCKET: ['Rocket', '#7d4bb5', 'rocket'],
  UPAY: ['Upay', '#3f78c9', 'nfc'],
  eSewa: ['eSewa', '#4f9e3a', 'hand-coins'],
  IMEPay: ['IME Pay', '#b93a3a', 'send'],
  FPS: ['FPS', '#3b6fd1', 'zap'],
  Paypal: ['PayPal', '#2b63c4', 'wallet'],
  SEPA: ['SEPA', '#2f59b8', 'landmark'],
  FASTERPAYMENTS: ['Faster Payments', '#a13f6f', 'zap'],
  CHAPS: ['CHAPS', '#57687a', 'landmark'],
}

export const COUNTER = 'COUNTER'
export const SUPPORT = 'SUPPORT'
/**
 * Kept apart from the other methods because no currency lists them: `methodsOf` doesn't return
 * them, but `tile` and `methodName` still know them.
 */
const ONLY_IN: Record<string, Method> = {
  [COUNTER]: ['Over the counter', '#7a8794', 'store'],
  [SUPPORT]: ['VIP deposit', '#c9973f', 'headset'],
}

/**
 * `methodsOf` splits these texts at every space, so there must be exactly one between two codes. A
 * second one would yield an empty code.
 */
const BY_CURRENCY: Record<string, string> = {
  PHP: 'GCash Maya GrabPay BANK',
  USD: 'Paypal BANK',
  INR: 'UPI IMPS BANK',
  BRL: 'PIX',
  IDR: 'QRIS OVO SHOPEEPAY LINKAJA GOPAYDRIVER BANK',
  COP: 'Nequi BANK',
  EUR: 'SEPA',
  GBP: 'FASTERPAYMENTS CHAPS SEPA',
  HKD: 'FPS BANK',
  ARS: 'CBU BANK',
  PKR: 'Easypaisa JZ sada BANK',
  BDT: 'BKASH NAGAD ROCKET UPAY BANK',
  NPR: 'eSewa IMEPay BANK',
}
/** The payment methods of a currency, for deposits and withdrawals. Without an entry, these are bank transfers. */
export const methodsOf = (currency: string) => (BY_CURRENCY[currency] ?? 'BANK').split(' ')

export const tile = (code: string) => METHODS[code] ?? ONLY_IN[code]
/**
 * JZ becomes JazzCash, while a code without a tile is shown as it is.
 */
export const methodName = (code: string) => tile(code)?.[0] ?? code
export const pictureOf = (code: string) => `/operator/pay/${code}.svg`
/** The picture of a method together with its name. */
export const logoOf = (code: string) => `/operator/logos/${code}.svg`

/**
 * The position of a bank sets its id, so a new one belongs at the end of its list; elsewhere it
 * would shift the ids after it.
 */
const BANKS: Record<string, string[]> = {
  PHP: ['BDO Unibank', 'BPI', 'Metrobank', 'Landbank', 'Security Bank', 'UnionBank'],
  INR: ['State Bank of India', 'HDFC Bank', 'ICICI Bank', 'Axis Bank'],
  IDR: ['BCA', 'Bank Mandiri', 'BNI', 'BRI'],
  VND: ['Vietcombank', 'Techcombank', 'BIDV', 'MB Bank'],
  THB: ['Bangkok Bank', 'Kasikornbank', 'Krungthai Bank', 'SCB'],
  MXN: ['BBVA México', 'Santander México', 'Banorte'],
  COP: ['Bancolombia', 'Davivienda', 'Banco de Bogotá'],
  PEN: ['BCP', 'Interbank', 'Scotiabank Perú'],
  JPY: ['MUFG Bank', 'Mizuho Bank', 'SMBC'],
  USD: ['Bank of America', 'Chase', 'Citibank', 'Wells Fargo'],
  HKD: ['HSBC', 'Hang Seng Bank', 'Bank of China (Hong Kong)'],
  ARS: ['Banco Nación', 'Banco Galicia', 'Banco Macro'],
  PKR: ['HBL', 'Meezan Bank', 'United Bank'],
  BDT: ['BRAC Bank', 'Dutch-Bangla Bank', 'Sonali Bank'],
  NPR: ['Nabil Bank', 'Global IME Bank', 'Rastriya Banijya Bank'],
}
/**
 * Ids start at 1 in each currency, so they identify a bank only together with the currency. The
 * code is made from the name: BBVA México loses its space and the é, which `\W` also matches, and
 * becomes BBVAMXIC. Renaming a bank can therefore change its code. An unknown currency gives an
 * empty list.
 */
export const banksOf = (currency: string) =>
  (BANKS[currency.toUpperCase()] ?? []).map((name, i) => ({
    id: i + 1,
    bankCode: name.replace(/\W/g, '').slice(0, 8).toUpperCase(),
    name,
  }))
