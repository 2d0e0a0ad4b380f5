import type { ReactNode } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import CrmRequestRecovery from '#client/crm/foundation/shared/CrmRequestRecovery.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { LockedDrawing, OfflineDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { crmErrorMessage } from '#client/ui/requests/crmErrorMessage.ts'

/** It is there before the connection is lost: see `CrmMainScreen`. */
export const WithoutConnection = lazyPage(
  () => import('#client/crm/foundation/offline/WithoutConnection.tsx'),
  'WithoutConnection',
)

/** Stands where customers would be, while the person can not see them. */
export function ClosedCrm({ waiting }: { waiting: ReactNode }) {
  const t = useText()
  const { state, error, isChecking, check } = useCrmGate()
  if (state === 'CHECKING') return waiting
  const isDenied = state === 'DENIED'
  return (
    <main className="contents">
      {state !== 'RETURNED' && (
        <AppEmptyState
          illustration={isDenied ? <LockedDrawing /> : <OfflineDrawing />}
          title={isDenied ? crmErrorMessage(error) : t('Connection unavailable. Private data is hidden.')}
          description={
            <>
              {t(
                'The installed shell and static guidance can be read offline. New writes and sends require a connection.',
              )}{' '}
              {t('Original request references are retained. Check their results after reconnecting.')}
            </>
          }
          action={
            <Button variant="outline" busy={isChecking} onClick={check}>
              {t('Check connection and access')}
            </Button>
          }
        />
      )}
      {isDenied && <CrmRequestRecovery className="mx-auto max-w-[72ch] px-lg pb-lg" />}
      {!isDenied && (
        <div className="mx-auto w-full max-w-[72ch] p-lg">
          <LateContent name="WithoutConnection">
            <WithoutConnection />
          </LateContent>
        </div>
      )}
    </main>
  )
}
