/** The text key for the name of a prize level, from 1 to 10; empty for others. */
export const levelName = (level: number | null) =>
  level && level >= 1 && level <= 10 ? `common_jackpot_level_${String(level).padStart(2, '0')}` : ''
