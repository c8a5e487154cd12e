import { assetUrl } from '@/common/pictures/asset_url'

/** The badge of a level of the referral programme. All levels above 10 have the same badge as level 10. */
export const levelPicture = (level: number | null) =>
  assetUrl(`assets/images/refer_eran/invitation_level_${Math.min(Math.max(level ?? 1, 1), 10)}.png`)
