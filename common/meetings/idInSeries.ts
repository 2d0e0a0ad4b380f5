/** What one date of a series is called: the first like the whole. */
export const idInSeries = (series: string, index: number) =>
  index ? `${series}-${String(index + 1).padStart(3, '0')}` : series

/** The series of which this may be a date, also when that is gone. */
export const seriesIn = (id: string) => id.replace(/-\d{3}$/, '')
