import { useState } from 'react'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/filling/copy.ts'
import { FillInForm } from '#client/forms/filling/FillInForm.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { normalizeFormSchema } from '#common/forms/normalizeFormSchema.ts'

/** Where the builder leaves what it wants to be tried out, in another tab of this browser. */
const PREFIX = 'ririda-form-preview:'

function readPreview(id: string) {
  try {
    return JSON.parse(deviceStorage.get(PREFIX + id) ?? 'null') as { schema?: unknown; workspaceId?: string } | null
  } catch {
    return null
  }
}

export function FormPreview({ id }: { id: string }) {
  const t = useText()
  const { language } = useLanguage()
  const [preview] = useState(() => readPreview(id))
  if (!preview) return <AppEmptyState title={t('Preview could not be found.')} />
  const schema_json = normalizeFormSchema(preview.schema, language)
  const number = `preview-${id}`
  return (
    <FillInForm
      form={{ id: number, name: schema_json.title || t('Preview') }}
      version={{ id: number, schema_json }}
      workspaceId={preview.workspaceId}
    />
  )
}
