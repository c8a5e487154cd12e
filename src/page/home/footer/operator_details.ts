/*
 * Collects the operator's links and legal texts in one constant, with the links built from the
 * server address in the settings.
 */
import { settings } from '@/platform/settings'

/** The address of a page on the operator's site. It redirects to other sites, such as the regulator's. */
const onSite = (path: string) => new URL(path, settings.server).href

/**
 * Computed once, when this module is first imported, so `settings.server` must be an absolute
 * address by then: `new URL` throws on a relative base. A later change of the setting doesn't
 * reach these links.
 */
export const operatorDetails = {
  site: settings.server,
  gambleAware: onSite('/links/gamble-aware'),
  community: {
    facebook: onSite('/links/facebook'),
    telegram: onSite('/links/telegram'),
    twitter: onSite('/links/x'),
    instagram: onSite('/links/instagram'),
    youtube: onSite('/links/youtube'),
  },
  regulator: onSite('/links/regulator'),
  certificate: onSite('/links/certificate'),
  seal: onSite('/links/seal.svg'),
  ownership:
    'is owned and operated by Nimbra Interactive N.V., registered in Port Amaris under company number 158412, with its registered address at 7 Harbour Walk, Port Amaris.',
  licence:
    'Nimbra Interactive N.V. is licensed by the Amaris Gaming Board under licence number AGB/2023/0417, issued on 3 April 2023, and is represented by the Nimbra Group.',
  year: 2025,
}
