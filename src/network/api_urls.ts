import { settings } from '@/platform/settings'

/** The paths that are computed or shared. */
export class ApiUrls {
  /** The bare host. */
  static readonly baseDomainUrl = settings.server.replace(/^https?:\/\//, '').replace(/\/.*$/, '')
  static readonly activityBannerList = '/api/web/activityBanner/list'
  static readonly triPartConfig = `/api/channelDomain/conf/login.${ApiUrls.baseDomainUrl}.json`
  static getRechargeConfig = (currency: string) =>
    `/api/web/rechargeConfig/${encodeURIComponent(currency)}/list`
  static getRechargeCryptoConfig = (currency: string) =>
    `/api/web/rechargeConfig/${encodeURIComponent(currency)}/networks`
  static getCashConfig = (currency: string) => `/api/web/cashConfig/${encodeURIComponent(currency)}/list`
}
