import { type RefObject, useEffect, useState } from 'react'
import { followSight } from '#client/ui/viewport/followSight.ts'

/** Whether an element has come near what is in sight, once and for all: what is large loads only then. */
export function useNearness(place: RefObject<Element | null>, rootMargin = '200px') {
  const [isNear, setIsNear] = useState(false)
  useEffect(() => {
    if (isNear || !place.current) return
    return followSight(place.current, entry => entry.isIntersecting && setIsNear(true), { rootMargin })
  }, [isNear, place, rootMargin])
  return isNear
}
