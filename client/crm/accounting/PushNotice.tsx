/*
 * Shows people how another program can send its observations to this workspace over HTTP. It puts
 * the workspace and the connection into the path of the endpoint and prints that with the scope a
 * key needs. It sends nothing itself and shows no key.
 */
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import type { ApiKeyScope } from '#common/roles/machineKeys.ts'

/**
 * Typed as a known scope, so a scope that is renamed there fails the type check here instead of
 * leaving old help on the page.
 */
const scope: ApiKeyScope = 'crm.accounting:ingest'

/** How the accounting program itself brings in what it knows. */
export function PushNotice({ connection_id }: { connection_id: string }) {
  const t = useText()
  const { workspace } = useWorkspaceAccess()
  // Only the path is built here. The origin is put before it when it is drawn, so the address fits
  // whichever host serves the page.
  const path = `/api/workspace-api/v1/${workspace?.id}/crm/accounting/${connection_id}/observations`
  return (
    <section className="accounting-push" aria-label={t('Authenticated accounting system push')}>
      <h2 className="font-medium">{t('Authenticated accounting system push')}</h2>
      <p>
        {t(
          'Your existing system can submit original JSON observations using a Workspace API key with explicit accounting ingest scope and current source access. Reviewed manual imports retain their own import origin.',
        )}
      </p>
      <p>
        <code dir="ltr">{`POST ${location.origin}${path}`}</code>
      </p>
      <p>
        <code dir="ltr">{scope}</code>
      </p>
      <p>{t('An authorized workspace administrator manages these keys in Workspace settings → Security.')}</p>
      <p className="text-muted">
        {t(
          'This is an authenticated import interface. No named provider, invoice creation or payment action is configured.',
        )}
      </p>
    </section>
  )
}
