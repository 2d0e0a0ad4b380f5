import { useSearchParams } from 'react-router'
import { useText } from '#client/forms/workflow/copy.ts'
import { InboxResponse } from '#client/forms/workflow/InboxResponse.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** One response, for whoever has its address and may read it. */
export default function FormResponseViewer() {
  const t = useText()
  const [address] = useSearchParams()
  const id = address.get('response_id') ?? address.get('responseId')
  const missing = <AppEmptyState title={t('This response is not there, or you may not see it.')} />
  return <AppPage size="narrow">{id ? <InboxResponse key={id} responseId={id} words={missing} /> : missing}</AppPage>
}
