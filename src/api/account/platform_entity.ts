import { integer, list, of, record, text } from '@/kernel/record'
import { hallPlatformFields } from '@/session/hall_platform_bean'

/** One way of logging in that the site offers: "email", "mobile", "normal", "google" or "telegram". */
export class Login extends record({
  sort: integer,
  status: integer,
  type: text,
  verificationType: integer,
}) {}

export class SysPlatformLanguageVO extends record({
  code: text,
  image: text,
  locale: text,
  name: text,
  translate: text,
}) {}

export class UserAccountBindConfig extends record({ status: integer }) {}

const fields = {
  ...hallPlatformFields,
  login: list(of(Login)),
  sysPlatformLanguageVO: of(SysPlatformLanguageVO),
  userAccountBindConfig: of(UserAccountBindConfig),
}

/** How players may log in and register, on the site and in each area. */
export class PlatformEntity extends record(fields) {
  /** Single values are always written; lists, maps and records only where there are some. */
  override toJson() {
    const written = Object.entries(super.toJson()).filter(
      ([key, value]) => value !== null || !/^login|^register|Map$|VO$|Config$/.test(key),
    )
    return Object.fromEntries(written) as Record<keyof typeof fields, unknown>
  }
}
