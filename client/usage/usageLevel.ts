/** How much of a limit is used, out of 100. Without a limit nothing is. */
export const usagePercent = (value: number, limit: number | null | undefined) =>
  limit == null ? 0 : Math.min(100, Math.round((value / (limit || 1)) * 100))

/** When people should look at it. */
export const usageTone = (percent: number) => (percent >= 85 ? 'danger' : percent >= 65 ? 'warning' : 'neutral')
