import type { UploadTarget } from '#client/files/shared/uploadFiles.tsx'
import type { FormElement } from '#common/forms/schema.ts'

/** What a control of a form gets. */
export interface FormControlProps {
  field: FormElement
  value: unknown
  onChange: (answer: unknown) => void
  workspaceId?: string | null
  /** Whoever fills it in sees neither the members nor the tasks of the workspace. */
  isPublic?: boolean
  /** Whoever sends the form pays this amount. */
  isPaid?: boolean
  /** Where files go, and under which name this filling keeps them. Without it there can be none, as in a preview. */
  files?: { key: string; target: UploadTarget }
}

/** A field that another feature shows needs no more than its kind. */
export type ShownElement = Partial<FormElement> & Pick<FormElement, 'type'>
