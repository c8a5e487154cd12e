import { connections } from './connectivity'

export class KxMonitorNetwor {
  /** Returns whether the device is online. */
  static async isNetwork(): Promise<boolean> {
    return (await connections())[0] !== 'none'
  }
}
