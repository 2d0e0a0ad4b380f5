import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { ResponseViewer } from '#client/forms/workflow/ResponseViewer.tsx'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** One response, for whoever has its address and may read it. */
export default function FormResponseViewer() {
  const t = useText()
  const [address] = useSearchParams()
  const { key } = useLocation()
  const navigate = useNavigate()
  const id = address.get('response_id') ?? address.get('responseId')
  const goBack = () =>
    key === 'default' ? void navigate(createPageUrl('FormsInbox'), { replace: true }) : void navigate(-1)
  const missing = (
    <AppEmptyState
      title={
        id
          ? t('This response is not there, or you may not see it.')
          : t('The response link is missing its response ID.')
      }
      action={<Button onClick={goBack}>{t('Back')}</Button>}
    />
  )
  const back = (
    <RiridaIconButton label={t('Back')} onClick={goBack}>
      <RiridaArrowLeft className="rtl:-scale-x-100" />
    </RiridaIconButton>
  )
  return (
    <main className="response-page">
      {id ? <ResponseViewer key={id} responseId={id} missing={missing} back={back} /> : missing}
    </main>
  )
}
