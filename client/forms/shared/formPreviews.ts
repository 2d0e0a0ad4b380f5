import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import type { FormSchema } from '#common/forms/schema.ts'

const PREFIX = 'ririda-form-preview:'
const LIFETIME_MS = 24 * 3_600_000

/** A form as it stands in the builder, saved or not, for the page that shows it as people will fill it in. */
export interface FormPreview {
  schema: FormSchema
  workspaceId: string
  createdAt: string
}

/** Hands a form over to another tab of this browser, and answers the id by which it is found there. */
export function keepFormPreview(preview: Pick<FormPreview, 'schema' | 'workspaceId'>) {
  for (const key of deviceStorage.keys()) if (key.startsWith(PREFIX) && !read(key)) deviceStorage.remove(key)
  const id = `preview_${Date.now()}_${crypto.randomUUID().slice(0, 6)}`
  deviceStorage.set(PREFIX + id, JSON.stringify({ ...preview, createdAt: new Date().toISOString() }))
  if (deviceStorage.isUnstored(PREFIX + id)) throw new Error('There is no room for a preview.')
  return id
}

export const readFormPreview = (id: string) => read(PREFIX + id)

function read(key: string): FormPreview | undefined {
  try {
    const preview = JSON.parse(deviceStorage.get(key) ?? 'null') as FormPreview | null
    if (preview && Date.parse(preview.createdAt) > Date.now() - LIFETIME_MS) return preview
  } catch {} // somebody else has written there
}
