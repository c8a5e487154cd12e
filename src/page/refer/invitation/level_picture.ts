import { assetUrl } from '@/common/pictures/asset_url'

/** Those above the tenth wear its badge. */
export const levelPicture = (level: number | null) =>
  assetUrl(`assets/images/refer_eran/invitation_level_${Math.min(Math.max(level ?? 1, 1), 10)}.png`)
