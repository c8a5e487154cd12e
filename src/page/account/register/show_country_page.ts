import { navigator } from '@/kernel/navigator'

export interface CountryRow {
  name: string
  /** An asset key. */
  flagUrl: string
}

/** Has the player choose from countries or languages; `currentName` is the present choice. */
export function showCountryPage<T extends CountryRow>(rows: T[], currentName: string, title?: string) {
  return navigator.to<T>(() => import('./country_select_page.vue'), { rows, currentName, title })
}
