import { useEffect } from 'react'
import { followChannel } from '#client/core/live/followChannel.ts'
import { announceCases } from '#client/support/data.ts'

/** Hears of changes of the person's own cases, or of all for staff, as long as a screen shows some. */
export function useCaseNews(isStaff: boolean) {
  useEffect(
    () =>
      followChannel('/support', {
        enter: isStaff ? 'staff:watch' : 'desk:watch',
        event: 'case:changed',
        onEvent: ({ id }) => announceCases(id),
        onEnter: announceCases,
      }),
    [isStaff],
  )
}
