/** Hundredths of a percent, such as 1250, as people read them: "12.5". */
export const bpsToPercent = (bps: number) => String(bps / 100)

/** The other way round. Nothing for what is no percentage of at most 100 with two places. */
export function percentToBps(percent: string) {
  const bps = /^\d{1,3}(\.\d{0,2})?$/.test(percent) ? Math.round(Number(percent) * 100) : Infinity
  return bps <= 10_000 ? bps : undefined
}
