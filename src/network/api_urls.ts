import { settings } from '@/platform/settings'

/** API paths that are computed, or used in several places. */
export class ApiUrls {
  /** The host without the scheme and the path. */
  static readonly baseDomainUrl = settings.server.replace(/^https?:\/\//, '').replace(/\/.*$/, '')
  static readonly activityBannerList = '/api/web/activityBanner/list'
  static readonly triPartConfig = `/api/channelDomain/conf/login.${ApiUrls.baseDomainUrl}.json`
  static getRechargeConfig = (currency: string) =>
    `/api/web/rechargeConfig/${encodeURIComponent(currency)}/list`
  static getRechargeCryptoConfig = (currency: string) =>
    `/api/web/rechargeConfig/${encodeURIComponent(currency)}/networks`
  static getCashConfig = (currency: string) => `/api/web/cashConfig/${encodeURIComponent(currency)}/list`
}
