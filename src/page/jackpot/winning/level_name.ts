/** The key of a prize level's name, first to tenth; others have none. */
export const levelName = (level: number | null) =>
  level && level >= 1 && level <= 10 ? `common_jackpot_level_${String(level).padStart(2, '0')}` : ''
