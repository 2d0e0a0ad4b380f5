import { useState } from 'react'
import { useText } from '#client/crm/offers/files/copy.ts'
import { downloadPortalResource, listPortalResources } from '#client/crm/offers/files/data.ts'
import { usePortalAnswer } from '#client/crm/portal/shared/usePortalAnswer.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { useProblem } from '#client/ui/kit/useProblem.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'

/** The files that a customer gets with a request. */
export function PortalCaseResources({ place, case_id }: { place: PortalPlace; case_id: string }) {
  const t = useText()
  const asked = { ...place, case_id }
  const {
    answer = [],
    error,
    reload,
  } = usePortalAnswer(() => listPortalResources({ ...asked, __fresh: true }), case_id)
  const [busy, setBusy] = useState('')
  const [problem, setProblem] = useProblem()
  if (!answer.length) return error ? <ErrorNotice error={error} onRetry={reload} /> : null
  async function download(resource_id: string, name: string) {
    setBusy(resource_id)
    setProblem(undefined)
    await downloadPortalResource({ ...asked, resource_id }, name).catch(problem => {
      setProblem(problem)
      reload() // it may have been withdrawn
    })
    setBusy('')
  }
  return (
    <section aria-label={t('Approved resources')} className="grid justify-items-start gap-xs">
      <ErrorNotice error={problem} />
      {answer.map(({ id, file_name }) => (
        <Button
          key={id}
          type="button"
          variant="secondary"
          size="sm"
          busy={busy === id}
          disabled={!!busy}
          aria-label={`${t('Download approved resource')}: ${file_name}`}
          onClick={() => void download(id, file_name)}
        >
          <RiridaDownload size={16} />
          <bdi>{file_name}</bdi>
        </Button>
      ))}
    </section>
  )
}
