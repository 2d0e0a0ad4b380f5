import { useEffect, useEffectEvent } from 'react'
import { useSearchParams } from 'react-router'
import { useText } from '#client/calendar/outside/copy.ts'
import { finishCalendarSignIn } from '#client/calendar/outside/data.ts'
import { openOutsideCalendars } from '#client/calendar/outside/openOutsideCalendars.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

/** Takes up what a provider says when it sends somebody back who has let us into their calendars, or has not. */
export function useOutsideReturn() {
  const t = useText()
  const [address, setAddress] = useSearchParams()
  const [state, code, iss] = ['state', 'code', 'iss'].map(name => address.get(name) ?? undefined)
  const isAsked = address.has('outside') || !!state
  const receive = useEffectEvent(async () => {
    // The code works once, and stands in no history.
    setAddress({}, { replace: true })
    openOutsideCalendars()
    if (state && code)
      await attempt(() => finishCalendarSignIn({ state, code, iss }), { failed: t('The calendar was not connected') })
  })
  useEffect(() => {
    if (isAsked) void receive()
  }, [isAsked])
}
