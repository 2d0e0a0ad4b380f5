import { useNavigate, useSearchParams } from 'react-router'
import '#client/forms/responses/Responses.css'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasEarlierPage } from '#client/core/navigation/hasEarlierPage.ts'
import { ResponseList } from '#client/forms/responses/ResponseList.tsx'
import { useText } from '#client/forms/workflow/copy.ts'
import { ResponseViewer } from '#client/forms/workflow/ResponseViewer.tsx'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

/** One response, for whoever has its address and may read it. */
export default function FormResponseViewer() {
  const t = useText()
  const [address] = useSearchParams()
  const navigate = useNavigate()
  const { workspace, canAccessApp } = useWorkspaceAccess()
  const workspaceId = workspace?.id
  const isPhone = usePhoneLayout()
  const id = address.get('response_id') ?? address.get('responseId')
  const formId = address.get('formId') ?? undefined
  // Guests whom a response names have no page of forms.
  const inbox = canAccessApp('forms')
    ? createPageUrl('FormsInbox', formId ? { formId } : undefined)
    : createPageUrl('Inbox')
  const goBack = () => (hasEarlierPage() ? void navigate(-1) : void navigate(inbox, { replace: true }))
  const missing = (
    <AppEmptyState
      className="flex-1"
      icon={RiridaForms}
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
      <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
    </RiridaIconButton>
  )
  return (
    <main className="response-page">
      {id && workspaceId && !isPhone && canAccessApp('forms') && (
        <ResponseList key={`${workspaceId} ${formId}`} workspaceId={workspaceId} formId={formId} openId={id} />
      )}
      {id ? <ResponseViewer key={id} responseId={id} missing={missing} back={back} /> : missing}
    </main>
  )
}
