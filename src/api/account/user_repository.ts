import { siteFields } from '@/api/root/site_fields'
import { readJson, real } from '@/kernel/json'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { shared } from '@/kernel/requests'
import { AnswerCode } from '@/network/answer_code'
import { ApiUrls } from '@/network/api_urls'
import { callApi } from '@/network/call_api'
import { Method } from '@/network/http_client'
import { HttpService } from '@/network/http_service'
import { NotSuccessException, type ResponseModel } from '@/network/response'
import { download } from '@/platform/files'
import { settings } from '@/platform/settings'
import { onPlayerReset } from '@/session/session'
import { normalizePhone } from './normalize_phone'
import { PlatformEntity } from './platform_entity'

/**
 * A solved slider captcha: its id, the width of its picture on the screen, and the position `x` where the player left
 * the puzzle piece.
 */
export interface Captcha {
  captchaId?: string | null
  width?: number
  x?: number
}

export interface Phone {
  mobile: string
  mobileArea: string
}

export interface PhoneOfArea extends Phone {
  areaCode: string
}

/** A row of the country list, with its flag. */
export interface Country extends Record<string, unknown> {
  areaCode: string
  localeName: string
  mobileArea: string
  flagUrl: string
}

const KYC_1 = [
  'firstName',
  'lastName',
  'birthDate',
  'country',
  'residentialAddress',
  'city',
  'postalCode',
  'email',
  'mobile',
  'mobileArea',
  'typeCode',
  'idNumber',
  'idValidTimeStart',
  'idValidTimeEnd',
] as const
export type KycForm = Record<Exclude<(typeof KYC_1)[number], 'typeCode'>, string> & { typeCode: number }

const post = async (path: string, data?: unknown) =>
  HttpService.to.httpClient.post(path, { data: await normalizePhone(data) })

/**
 * Returns the response if its HTTP status is 200, even if its body contains an error code. Throws for any other
 * status.
 */
async function expectStatus200(request: Promise<ResponseModel>) {
  const answer = await request
  if (answer.status !== 200) throw NotSuccessException.fromRespData(answer)
  return answer
}
const ask = (path: string, data: unknown) => expectStatus200(post(path, data))

const captchaFields = ({ captchaId, width = 0, x = 0 }: Captcha) =>
  captchaId ? { width: real(width), x: real(x), captchaId, security: true } : {}

/**
 * The server calls about the player's account. Most return the whole response, because the pages react to its error
 * code.
 */
export class UserRepository {
  /**
   * Returns whether one of the given values belongs to an account. Then the server refuses the request, with a code that
   * depends on the value and on the site. Throws after a server error, which says nothing about the account.
   */
  static async userAccountExist(about: {
    email?: string
    accountName?: string
    username?: string
    mobile?: string
    mobileArea?: string
  }) {
    const { email, accountName, username = accountName, mobile, mobileArea } = about
    const answer = await ask('/api/web/accountExist', { email, username, mobile, mobileArea })
    if (answer.code === AnswerCode.serverError) throw NotSuccessException.fromRespData(answer)
    return answer.code !== 0
  }

  /** `normal`: 1 if `account` is a login id, 0 if it is an e-mail address or a phone number. */
  static userLogin(
    form: { account: string; password: string; mobileArea?: string | null; normal: number } & Captcha,
  ) {
    const { account, password, mobileArea = null, normal } = form
    return ask('/api/web/login', { account, password, mobileArea, normal, ...captchaFields(form) })
  }
  static loginFromVerifyCode(form: {
    account: string
    mobileArea?: string | null
    normal: number
    password: string
    code: string
  }) {
    const { account, mobileArea = null, normal, password, code } = form
    return ask('/api/web/loginByCode', { account, mobileArea, normal, password, code })
  }
  static loginVerifyResentEmailCode = (account: string) => ask('/api/web/sendLoginEmail', { account })
  /** Logs in with a Google or Telegram account. `json` is the result of Google's or Telegram's login page. */
  static triPartLogin = (json: string) => post('/api/web/tripartLogin', json)
  static logout = (token: string) =>
    HttpService.to.httpClient.post('/api/web/logout', {
      token,
      contentType: 'application/x-www-form-urlencoded;charset=utf-8',
    })

  /**
   * Registers a player. If the server then asks for a one-time code, call this again with the same form and the code.
   */
  static userRegister = (form: { code?: string | null } & Record<string, unknown>) =>
    post(typeof form.code === 'string' ? '/api/web/registerByCode' : '/api/web/register', form)
  /** Registers a player who has logged in with a Google or Telegram account for the first time. */
  static userThirdRegister = (form: Record<string, unknown>) => post('/api/web/register', form)
  static registerEmailCode = ({ account, ...captcha }: { account: string } & Captcha) =>
    post('/api/web/sendRegisterEmailCode', { account, ...captchaFields(captcha) })
  static registerPhoneCode = ({ mobile, mobileArea, areaCode, ...captcha }: PhoneOfArea & Captcha) =>
    post('/api/web/sendSmsCode', { mobile, mobileArea, areaCode, ...captchaFields(captcha) })
  static sendSmsCodeFromAllCase = ({ mobile, mobileArea, areaCode }: PhoneOfArea) =>
    ask('/api/web/sendSmsCode', { mobile, mobileArea, areaCode })
  static verifyEmailSendCode = (account: string) => ask('/api/web/player/sendRwEmail', { account })

  static resetPasswordSendEmailCode = (account: string) => ask('/api/web/recoverPassword', { account })
  static resetPasswordFromSmsCode(form: Phone & { code: string; password: string }) {
    const { mobileArea, mobile, code, password } = form
    return ask('/api/web/resetPasswordByCode', { mobileArea, mobile, code, password })
  }
  static resetPasswordFromEmailCode(form: { email: string; password: string; code: string }) {
    const { email, password, code } = form
    return ask('/api/web/resetPasswordByEmailCode', { email, password, code })
  }
  static modifyPasswordFromOld = (oldPassword: string, password: string) =>
    ask('/api/web/player/updatePassword', { oldPassword, password })

  static fetchAccountInfo = shared(() =>
    expectStatus200(HttpService.to.httpClient.get('/api/web/player/getRwInfo')),
  )
  static accountSavePhone = ({ areaCode, mobileArea, mobile }: PhoneOfArea) =>
    ask('/api/web/player/updatePhone', { areaCode, mobileArea, mobile })
  static accountSaveEmail = (account: string) => ask('/api/web/player/updateEmail', { account })
  static verifyPhoneFromCode = ({ areaCode, mobile, mobileArea, code }: PhoneOfArea & { code: string }) =>
    ask('/api/web/player/bindPhone', { areaCode, mobile, mobileArea, code })
  static verifyEmailFromCode = ({ email, code }: { email: string; code: string }) =>
    ask('/api/web/player/bindEmailByCode', { email, code })
  static getKYCINFOByLevel = (level: number) =>
    expectStatus200(HttpService.to.httpClient.get('/api/web/player/getKYC', { queryParameters: { level } }))
  static updateKYCLevel1 = (form: KycForm) =>
    ask('/api/web/player/addKYC1', Object.fromEntries(KYC_1.map((key) => [key, form[key]])))
  /** `frontProof` and `backProof` are the addresses of the uploaded pictures. */
  static updateKYCLevel2(form: { typeCode: number; frontProof: string; backProof: string }) {
    const { typeCode, frontProof, backProof } = form
    return ask('/api/web/player/addKYC2', { typeCode, frontProof, backProof })
  }

  static getSysCountryList = shared(async (): Promise<Country[]> => {
    const rows: any[] = await callApi('/api/web/hall/getSysCountryList', { method: Method.get })
    const countries = rows
      .filter((row) => row !== null && typeof row === 'object' && !Array.isArray(row))
      .map((row) => ({
        ...row,
        flagUrl: `assets/flags/Link-${String(row.areaCode).toLowerCase()}-iconify-icon.svg`,
      }))
    void KxSharedPrefsUtil.setJson('country_list', countries)
    return countries
  })

  /** The login methods that the site offers. */
  static loginPlatform = shared(() => loadPlatform('/api/web/hall/loginPlatformData', 'loginType'))
  /** The registration methods that the site offers. */
  static registerPlatform = shared(() =>
    loadPlatform('/api/web/hall/registerPlatformData', 'register_plateForm'),
  )

  /** The configuration of the login with Google or Telegram; empty if it can't be loaded. */
  static async triPartConfig(): Promise<unknown> {
    try {
      const file = await download(settings.server + ApiUrls.triPartConfig)
      return readJson(await file.text())
    } catch {
      return ''
    }
  }
}

onPlayerReset(UserRepository.fetchAccountInfo.drop)

/** Loads the login or registration methods, and stores them under `key` for the next start. */
async function loadPlatform(path: string, key: string) {
  const data = await callApi(path, { data: await siteFields() })
  const read = PlatformEntity.fromJson(data)
  void KxSharedPrefsUtil.setJson(key, data)
  return read
}
