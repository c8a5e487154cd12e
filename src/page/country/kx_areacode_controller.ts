/*
 * Keeps the list of countries for login by phone number, together with the chosen dialling and
 * area code. Loading merges the server's answer with stored preferences: a fresh answer is stored
 * first, and the list is then built from the store, so one path serves both cases. A later choice
 * by the player updates the codes and moves that country to the top.
 */
import type { Login, PlatformEntity } from '@/api/account/platform_entity'
import { type Country, UserRepository } from '@/api/account/user_repository'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { shared } from '@/kernel/requests'

declare module '@/kernel/locator' {
  interface Controllers {
    AreacodeController: AreacodeController
  }
}

type LoginMap = Record<string, Login[]>

const { getJson, setJson } = KxSharedPrefsUtil
/**
 * Compares as numbers, because as text `880` would come before `91`.
 */
const byDialCode = (a: Country, b: Country) => Number(a.mobileArea) - Number(b.mobileArea)

/** The countries whose players can log in by phone number, and the one that is chosen. */
export class AreacodeController extends Controller {
  countryList: Country[] = []
  mobileArea = ''
  areaCode = ''

  override onInit() {
    // Nobody awaits this first load, so its failure is reported here.
    this.featchCountryList().catch(reportError)
  }

  featchCountryList = shared(() => this._load())

  private async _load() {
    // A failed request for the login methods only yields `null`, and the stored ones serve
    // instead. A failed request for the countries rejects the whole load.
    const [countries, site] = await Promise.all([
      getJson<Country[]>('country_list') ?? UserRepository.getSysCountryList(),
      UserRepository.loginPlatform().catch(() => null),
    ])
    const rowOf = (areaCode: string | null) => countries.find((row) => row.areaCode === areaCode)
    const row = rowOf(site?.areaCode ?? null)
    if (site && row) store(row, site)
    // Must stay below `store`, or a fresh answer would not count in this load.
    const own = getJson<Country>('areainfo')
    const loginMap = getJson<LoginMap>('areaMap') ?? {}

    // An empty `mobileArea` means that nothing is chosen yet. A choice made earlier is kept.
    if (own && !this.mobileArea) this._choose(own)
    // Keeps area codes with a login method of type `mobile`, and drops those without a row in the
    // country list.
    const offered = Object.keys(loginMap)
      .filter((areaCode) => loginMap[areaCode]!.some(({ type }) => type === 'mobile'))
      .map(rowOf)
      .filter((row) => row !== undefined)
    this.countryList = headedBy(own, offered)
  }

  areacodeChanged(row: Country) {
    this._choose(row)
    this.countryList = headedBy(row, this.countryList)
  }

  private _choose({ mobileArea, areaCode }: Country) {
    this.mobileArea = String(mobileArea)
    this.areaCode = areaCode
  }
}

/** Sorts countries by dialling code, but with `first` at the top. */
export function headedBy(first: Country | null, countries: Country[]) {
  // `filter` makes a new array, so `sort` doesn't reorder the caller's. With `first` at 91 and
  // countries at 880, 91 and 1, the result is 91, 1, 880.
  const others = countries.filter((row) => row.areaCode !== first?.areaCode).sort(byDialCode)
  return first ? [first, ...others] : others
}

/** Stores the countries and the login methods that the operator offers, so that they are known offline, too. */
function store(own: Country, { loginMap, login }: PlatformEntity) {
  void setJson('areainfo', own)
  void setJson('areaMap', loginMap ?? {})
  void setJson('loginTypes', login ?? [])
}
