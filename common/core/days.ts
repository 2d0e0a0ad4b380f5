/** A day as records store it, such as "2024-05-01": that of the clock on the wall here. */
export const toDayKey = (date: Date) =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map((part, at) => String(part).padStart(at ? 2 : 4, '0'))
    .join('-')
