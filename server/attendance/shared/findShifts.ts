import type { Reading } from '#server/core/feature.ts'

interface Wanted {
  /** By e-mail. */
  person: string
  /** Instants. */
  from: string
  to: string
}

/** The shifts that somebody has between two instants. */
export async function findShifts(inside: Pick<Reading, 'list'>, { person, from, to }: Wanted) {
  const near = await inside.list('EmployeeShift', {
    query: { employee_email: person },
    where: [
      { field: 'starts_at', texts: ['', to], isRange: true },
      { field: 'ends_at', texts: [from, ''], isRange: true },
    ],
  })
  // A search takes what touches the time, too.
  return near.filter(shift => shift.starts_at < to && shift.ends_at > from)
}
