import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { SignatureCapture } from '#client/ui/fields/SignatureCapture.tsx'
import { parseSignature } from '#common/fields/fieldValues.ts'

/** Drawn, typed, or a picture. */
export default function SignatureControl({ field, value, onChange }: FormControlProps) {
  return <SignatureCapture label={field.label} value={parseSignature(value)} onChange={onChange} />
}
