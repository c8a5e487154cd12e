/** By their places in the bottom bar. */
export enum RootTab {
  casino,
  bonus,
  wallet,
  jackpot,
  chat,
}
