import { useState } from 'react'
import { useText } from '#client/forms/filling/copy.ts'
import { FillInForm } from '#client/forms/shared/FillInForm.tsx'
import { readFormPreview } from '#client/forms/shared/formPreviews.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'

/** A form as the builder has left it in this browser, to be tried out. */
export function FormPreview({ id }: { id: string }) {
  const t = useText()
  const [preview] = useState(() => readFormPreview(id))
  if (!preview) return <AppEmptyState title={t('Preview could not be found.')} />
  const { schema, workspaceId } = preview
  const number = `preview-${id}`
  return (
    <FillInForm
      form={{ id: number, name: schema.title || t('Preview') }}
      version={{ id: number, schema_json: schema }}
      workspaceId={workspaceId}
    />
  )
}
