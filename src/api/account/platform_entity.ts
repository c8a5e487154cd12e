import { integer, list, of, record, text } from '@/kernel/record'
import { hallPlatformFields } from '@/session/hall_platform_bean'

/** A login method that the site offers: "email", "mobile", "normal" (a login id), "google" or "telegram". */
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

/** The site's configuration, including the login and registration methods that it offers. */
export class PlatformEntity extends record(fields) {
  /** Leaves out lists, maps and records that are `null`. Numbers and texts are written even if they are `null`. */
  override toJson() {
    const written = Object.entries(super.toJson()).filter(
      ([key, value]) => value !== null || !/^login|^register|Map$|VO$|Config$/.test(key),
    )
    return Object.fromEntries(written) as Record<keyof typeof fields, unknown>
  }
}
