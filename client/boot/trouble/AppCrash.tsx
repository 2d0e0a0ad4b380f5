import { useText } from '#client/boot/copy.ts'
import { isStaleAssetError, reloadAfter } from '#client/core/navigation/appUpdate.ts'
import { authService } from '#client/core/session/authService.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing } from '#client/ui/kit/troubleDrawings.tsx'

/** Signs out and begins anew, for somebody whom nothing else has helped. */
export async function resetSession() {
  await authService.logout().catch(() => {})
  window.location.assign('/')
}

/** Whether those who can mend it know of it. */
export function CrashNote({ isReported }: { isReported: boolean }) {
  const t = useText()
  return (
    <span className="mt-sm block type-caption">
      {isReported
        ? t('Crash report sent to Ririda Platform Admin.')
        : t('Crash report will be sent automatically when possible.')}
    </span>
  )
}

/** In place of the whole application, when what holds its pages together has failed. */
export function AppCrash({ error, isReported }: { error: unknown; isReported: boolean }) {
  const t = useText()
  const isUpdate = isStaleAssetError(error)
  const message = error instanceof Error ? error.message : typeof error === 'string' ? error : ''
  return (
    <main className="grid min-h-dvh place-content-center">
      <AppEmptyState
        illustration={<FailedDrawing />}
        title={t(isUpdate ? 'Update ready' : 'App crashed')}
        description={
          isUpdate ? (
            t('New app files are available. Reload when you are ready to continue.')
          ) : (
            <>
              {message || t('Unknown error')}
              <CrashNote isReported={isReported} />
            </>
          )
        }
        action={
          <>
            <Button variant="outline" onClick={() => reloadAfter(error)}>
              {t('Reload')}
            </Button>
            <Button onClick={() => void resetSession()}>{t('Reset session')}</Button>
          </>
        }
      />
    </main>
  )
}
