import { connections } from './connectivity'

export class KxMonitorNetwor {
  /** Whether any connection is up. */
  static async isNetwork(): Promise<boolean> {
    return (await connections())[0] !== 'none'
  }
}
