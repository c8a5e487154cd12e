import { settings } from '@/platform/settings'

const segment = encodeURIComponent

/** The paths that are computed or shared. */
export class ApiUrls {
  /** The bare host. */
  static readonly baseDomainUrl = settings.server.replace(/^https?:\/\//, '').replace(/\/api.*$/, '')
  static readonly activityBannerList = '/api/web/activityBanner/list'
  static readonly triPartConfig = `/api/channelDomain/conf/login.${ApiUrls.baseDomainUrl}.json`
  static getRechargeConfig = (currency: string) => `/api/web/rechargeConfig/${segment(currency)}/list`
  static getRechargeCryptoConfig = (currency: string) =>
    `/api/web/rechargeConfig/${segment(currency)}/networks`
  static getCashConfig = (currency: string) => `/api/web/cashConfig/${segment(currency)}/list`
}
