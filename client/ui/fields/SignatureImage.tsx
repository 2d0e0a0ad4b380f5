/*
 * Draws the two parts of a signature independently, so that a value with both shows both and an
 * empty one shows nothing. The `bdi` keeps the writing direction of a name apart from the text
 * around it.
 */
import './FieldInputs.css'
import { useText } from '#client/ui/fields/copy.ts'
import type { Signature } from '#common/fields/fieldValues.ts'

/** What somebody has signed with, or nothing. */
export function SignatureImage({ value: { imageDataUrl, typedName } }: { value: Signature }) {
  const t = useText()
  return (
    <>
      {imageDataUrl && <img src={imageDataUrl} alt={t('Signature')} className="signature-image" />}
      {typedName && <bdi className="signature-name">{typedName}</bdi>}
    </>
  )
}
