/** Colours of the personal centre, the wallet's records and the chat's actions. */
export const PersonalColor = {
  calendarTextGreenColor: '#45c698',
  calendarTextRedColor: '#fb4a6a',
  fontLV1Color: '#ffffff',
  greenColor: '#45c698',
  v3BackGround: '#2a3641',
  wallet5Green: '#06b4640c',
  wallet5Orange: '#f78b3c0c',
  wallet5Red: '#fb4a6a0c',
  wallet60Red: '#fb4a6a99',
  walletBg: '#2a3641',
  walletGreen: '#06b464',
  walletOrange: '#f78b3c',
  walletRed: '#fb4a6a',
  warningNormalColor: '#fb4a6a',
} as const
