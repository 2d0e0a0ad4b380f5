import { useState } from 'react'
import { Navigate, useLocation, useNavigate } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { getFormAccessSummary } from '#client/forms/builder/data.ts'
import { StoredFormBuilder } from '#client/forms/builder/StoredFormBuilder.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

export default function FormBuilder() {
  const navigate = useNavigate()
  const { search, key } = useLocation()
  const [opened, setOpened] = useState({ count: 0, search, key })
  if (search !== opened.search && key !== opened.key) setOpened({ count: opened.count + 1, search, key })

  /** A form that has just been saved for the first time gets an address, and stays as it is. */
  function follow(formId: string) {
    const search = `?${new URLSearchParams({ formId }).toString()}`
    setOpened({ ...opened, search })
    void navigate({ search }, { replace: true })
  }
  return <OpenedForm key={opened.count} builder={search} onCreated={follow} />
}

interface OpenedFormProps {
  /** What follows the path with which it was opened. */
  builder: string
  onCreated: (id: string) => void
}

function OpenedForm({ builder: now, onCreated }: OpenedFormProps) {
  const [builder] = useState(now)
  const t = useText()
  const [address] = useState(() => new URLSearchParams(builder))
  const formId = address.get('formId') ?? address.get('form_id') ?? undefined
  const { record, isLoading, error, reload } = useRecord('Form', formId)
  const access = useAnswer(() => getFormAccessSummary({ formId }))
  // It stays open, with all that was typed, also if somebody deletes it meanwhile.
  const [form, setForm] = useState(record)
  if (record && !form) setForm(record)

  const trouble = error ?? access.error
  if (!access.answer || (formId && !form && (isLoading || error)))
    return (
      <AppPage>
        <UnreadRecords
          error={(trouble as Error | undefined) ?? null}
          reload={() => {
            reload()
            access.reload()
          }}
          title={t('Could not load form builder')}
        />
      </AppPage>
    )
  if (formId && !form) return <AppEmptyState title={t('Form not found.')} />
  if (formId && !access.answer.can_manage)
    return hasPage('FormSubmission') ? (
      <Navigate to={createPageUrl('FormSubmission', { formId })} replace />
    ) : (
      <AppEmptyState title={t('Only whoever has made this form can change it.')} />
    )
  return (
    <StoredFormBuilder
      builder={builder}
      onCreated={onCreated}
      opened={form}
      listId={address.get('list_id') ?? undefined}
      templateType={address.get('template_type') ?? 'custom'}
      opensWorkflow={address.get('panel') === 'workflow'}
      canBePublic={access.answer.can_be_public}
      cameFrom={address.get('from') === 'automation' ? '/Automations' : undefined}
    />
  )
}
