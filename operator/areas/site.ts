/*
 * Answers the requests about the site as a whole: its settings, the ways to log in and register,
 * the countries, the announced maintenance and the logo. The login data is built once from
 * COUNTRIES when the module loads; the platform route spreads it into the full settings, and two
 * other routes return it alone. The maintenance is the state that changes at run time: the
 * operator route writes it and the getInfo route reads it.
 */
import { Page, serve } from '../core'
import { COUNTRIES } from '../countries'

/**
 * The position in the list becomes `sort`: methods('email', 'mobile') gives email 0 and mobile 1.
 * So the order of the names is part of the answer.
 */
const methods = (...types: string[]) =>
  types.map((type, sort) => ({ sort, status: 1, type, verificationType: 0 }))
const everywhere = (types: string[]) =>
  Object.fromEntries(COUNTRIES.map(({ areaCode }) => [areaCode, methods(...types)]))

const LOGIN = ['email', 'mobile', 'normal', 'google', 'telegram']
const REGISTER = ['email', 'mobile', 'normal']

/**
 * One object serves all requests, and the spread in `site` copies its top level only, so a handler
 * that changed a nested map would change later answers too.
 */
const entrance = {
  areaCode: 'PH',
  defaultAreaCode: 'PH',
  ipAreaCode: 'PH',
  login: methods(...LOGIN),
  loginMap: everywhere(LOGIN),
  register: methods(...REGISTER),
  registerMap: everywhere(REGISTER),
}

const site = (host: string, logo = `http://${host}/operator/logo.svg`) => ({
  ...entrance,
  agentId: 1,
  agentName: 'kelvo',
  areaCodes: COUNTRIES.map(({ areaCode }) => areaCode).join(','),
  areaCurrency: 'PHP',
  browerLogoUrl: logo,
  channelId: 1000,
  channelName: 'Kelvo',
  currency: 'USD',
  emailFooterUrl: logo,
  languageCode: 'en',
  languageCodes: 'en,zh,hi,fil,pt,id,ar,es,vi,th,km',
  logoUrl: logo,
  mobileLogoUrl: logo,
  model: 1,
  platformName: 'Kelvo',
  shareCode: 'KELVO1',
  showDomain: `http://${host}`,
  status: 1,
  theme: 'dark',
  tid: 10,
  userAccountBindConfigMap: Object.fromEntries(COUNTRIES.map(({ areaCode }) => [areaCode, { status: 1 }])),
  verifyEmail: true,
  verifyMobile: true,
  websiteDefaultOpen: 1,
  websiteHomeOpen: 1,
})

/** The maintenance that the app announces; `null` for none. Set by tests, with times in seconds. */
export const maintenance: { announcement: Record<string, unknown> | null } = { announcement: null }

serve({
  'POST /api/web/hall/platform': ({ headers }) => site(headers.host ?? 'localhost'),
  'POST /api/web/hall/loginPlatformData': () => entrance,
  'POST /api/web/hall/registerPlatformData': () => entrance,
  'GET /api/web/hall/getSysCountryList': () => COUNTRIES,
  'POST /api/maintenance/notice/announcement/getInfo': () => maintenance.announcement,
  /** Announces a maintenance, in the API's form; `{}` ends it. */
  'POST /operator/maintenance': ({ body }) => {
    maintenance.announcement = Object.keys(body).length ? body : null
  },

  'GET /operator/logo.svg': () =>
    new Page(
      'image/svg+xml',
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 183 80"><defs><linearGradient id="g" x2="0" y2="1">
<stop stop-color="#02e291"/><stop offset="1" stop-color="#20c68b"/></linearGradient></defs>
<rect x="4" y="12" width="56" height="56" rx="16" fill="url(#g)"/>
<path d="M21 26v28M43 26 24 41l19 13" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>
<g fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-linejoin="round">
<path d="M78 43h19a10 10 0 1 0-3 8M109 22v33M123 36l9 19 9-19"/><circle cx="164" cy="45" r="10"/></g></svg>`,
    ),
})
