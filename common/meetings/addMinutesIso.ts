export const addMinutesIso = (start: string | Date, minutes: number) =>
  new Date(new Date(start).getTime() + minutes * 60_000).toISOString()
