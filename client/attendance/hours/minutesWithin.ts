interface Work {
  clock_in_at: string
  clock_out_at?: string | null
}

/** How long somebody has worked between two instants: a night shift can begin before them or go on after. */
export function minutesWithin({ clock_in_at, clock_out_at }: Work, from: string, to: string, now: number) {
  const start = Math.max(Date.parse(clock_in_at), Date.parse(from))
  const end = Math.min(clock_out_at ? Date.parse(clock_out_at) : now, Date.parse(to))
  return Math.max(0, Math.round((end - start) / 60_000))
}
