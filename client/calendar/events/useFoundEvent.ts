import { useEffect, useEffectEvent } from 'react'
import { useSearchParams } from 'react-router'
import { clockIn } from '#common/core/text/timeZones.ts'

/** Shows the event that the address names, as whoever has searched for it follows that: `at` is its day, or when it begins. */
export function useFoundEvent(timeZone: string, show: (id: string, day: string) => void) {
  const [address, setAddress] = useSearchParams()
  const event = address.get('event')
  const start = useEffectEvent(() => {
    const at = address.get('at') ?? ''
    if (!Number.isNaN(Date.parse(at)))
      show(`external-${event}`, at.length > 10 ? clockIn(timeZone, new Date(at)).day : at)
    setAddress({}, { replace: true })
  })
  useEffect(() => {
    if (event) start()
  }, [event])
}
