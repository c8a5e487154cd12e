/** The tabs in the order of the bottom bar. */
export enum RootTab {
  casino,
  bonus,
  wallet,
  jackpot,
  chat,
}
