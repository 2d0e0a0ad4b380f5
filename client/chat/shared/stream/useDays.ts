import { useMemo } from 'react'
import { useText } from '#client/chat/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'

/** The days of a conversation as the person lives them, and their names. */
export function useDays() {
  const t = useText()
  const { formatDate } = useDates()
  return useMemo(() => {
    const dayOf = (at: string | number) => formatDate(at, { dateStyle: 'short' })
    return {
      dayOf,
      dayName: (at: string) => {
        const day = dayOf(at)
        if (day === dayOf(Date.now())) return t('Today')
        if (day === dayOf(Date.now() - 86_400_000)) return t('Yesterday')
        const isThisYear = at.slice(0, 4) === new Date().toISOString().slice(0, 4)
        return formatDate(at, isThisYear ? { weekday: 'long', day: 'numeric', month: 'long' } : { dateStyle: 'long' })
      },
    }
  }, [t, formatDate])
}
