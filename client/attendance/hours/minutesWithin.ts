interface Work {
  clock_in_at: string
  clock_out_at?: string | null
}

/** What lies between two instants of somebody's work: a night shift can begin before them or go on after. */
export function partWithin<Of extends Work>(work: Of, from: string, to: string, now: number): Of {
  const [start, end] = [Date.parse(work.clock_in_at), work.clock_out_at ? Date.parse(work.clock_out_at) : now]
  return {
    ...work,
    ...(start < Date.parse(from) && { clock_in_at: from }),
    ...(end > Date.parse(to) && { clock_out_at: to }),
  }
}

/** How long that is. */
export function minutesWithin(work: Work, from: string, to: string, now: number) {
  const { clock_in_at, clock_out_at } = partWithin(work, from, to, now)
  const end = clock_out_at ? Date.parse(clock_out_at) : now
  return Math.max(0, Math.round((end - Date.parse(clock_in_at)) / 60_000))
}
