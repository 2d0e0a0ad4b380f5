/*
 * Parses a value at once and, if its link hides the pin, asks the server after a pause. The answer
 * is laid over the parsed place during render.
 */
import { useEffect, useState } from 'react'
import { resolveMapLocation } from '#client/ui/map/data.ts'
import { type Coordinates, readCoordinates } from '#common/maps/locationText.ts'
import { type MapLocation, parseMapLocation } from '#common/maps/mapLocation.ts'

/** Nobody asks where a link leads while it is still being written. */
const PAUSE_MS = 500

interface Answer {
  text: string
  pin: Coordinates | null
}

/** Reads a place, and asks the server about links that do not say where their pin is. */
export function useMapLocation(value: unknown) {
  const read = parseMapLocation(value)
  const { status, text, sourceUrl } = read
  const isUnresolved = status === 'unresolved'
  const [answer, setAnswer] = useState<Answer>()
  const [attempts, setAttempts] = useState(0)
  // An answer counts only for the text it was asked for, so an old pin never shows beside a new
  // link.
  const known = isUnresolved && answer?.text === text ? answer : undefined

  useEffect(() => {
    if (!isUnresolved) return
    const asking = new AbortController()
    // A null pin is kept too: it ends the reading state. Replies after cleanup are dropped.
    const keep = (pin: Coordinates | null) => asking.signal.aborted || setAnswer({ text, pin })
    const timer = setTimeout(() => {
      resolveMapLocation({ url: sourceUrl, __signal: asking.signal, __fresh: attempts > 0 }).then(
        found => keep(found.status === 'resolved' ? readCoordinates(found.lat, found.lng) : null),
        () => keep(null),
      )
    }, PAUSE_MS)
    return () => {
      clearTimeout(timer)
      asking.abort()
    }
  }, [isUnresolved, text, sourceUrl, attempts])

  const place: MapLocation = known?.pin ? { ...read, status: 'resolved', ...known.pin } : read
  // Clearing the answer brings back the reading state, and the new count reruns the effect
  // although the text is the same.
  function retry() {
    setAnswer(undefined)
    setAttempts(count => count + 1)
  }
  return { place, isReading: isUnresolved && !known, retry }
}
