import { useEffect } from 'react'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'
import { closeAllDialogs, StaysOverPages, useOpenDialogs } from '#client/ui/kit/createDialog.ts'

/** Whatever `createDialog` has opened. What fails in one takes nothing else along. */
export function OpenDialogs() {
  // Who signs in next sees nothing of them. While the service is closed they wait out of sight, as the page does.
  useEffect(
    () => () => {
      if (!accessTokenStore.get()) closeAllDialogs()
    },
    [],
  )
  const dialogs = useOpenDialogs().map(({ key, element }) => (
    <ErrorBoundary key={key} name="dialog" fallback={() => null}>
      {element}
    </ErrorBoundary>
  ))
  return <StaysOverPages value>{dialogs}</StaysOverPages>
}
