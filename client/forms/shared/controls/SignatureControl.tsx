/*
 * Hands the parsed signature to the capture field and passes its changes straight on.
 */
import { useEffect } from 'react'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { SignatureCapture, SignatureWays } from '#client/ui/fields/SignatureCapture.tsx'
import { preloadWhenIdle } from '#client/ui/viewport/preloadWhenIdle.ts'
import { parseSignature } from '#common/fields/fieldValues.ts'

/** Drawn, typed, or a picture. */
export default function SignatureControl({ field, value, onChange }: FormControlProps) {
  // The ways of signing are fetched ahead once per mount, with a note that they are needed offline
  // too.
  useEffect(() => preloadWhenIdle(SignatureWays, { isNeededOffline: true }), [])
  return <SignatureCapture label={field.label} value={parseSignature(value)} onChange={onChange} />
}
