/*
 * Shows the current signature beside a button that opens the ways to sign, and a second button
 * that clears it while there is one. The ways are loaded separately: until `isLoaded` the button
 * stands alone with the `reach` props, and afterwards it is the child of `SignatureWays`, which is
 * opened and closed by `layer`. The caller holds the value, so saving and clearing both end in
 * `onChange`.
 */
import './FieldInputs.css'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/ui/fields/copy.ts'
import { SignatureImage } from '#client/ui/fields/SignatureImage.tsx'
import { RiridaPen } from '#client/ui/icons/RiridaPen.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import type { Signature } from '#common/fields/fieldValues.ts'

export const SignatureWays = lazyPage(() => import('#client/ui/fields/SignatureWays.tsx'), 'SignatureWays')

interface SignatureCaptureProps {
  label: string
  value: Signature
  onChange: (value: Signature) => unknown
}

/** Lets somebody sign: by drawing, by typing their name, or with a picture. */
export function SignatureCapture({ label, value, onChange }: SignatureCaptureProps) {
  const t = useText()
  const { isLoaded, reach, layer } = useLateLayer(SignatureWays.preload)
  // One part is enough: a drawing or a picture fills `imageDataUrl`, a typed name fills
  // `typedName`. The `{}` that clearing sends has neither and so counts as unsigned.
  const isSigned = !!(value.imageDataUrl || value.typedName)
  function save(signature: Signature) {
    // Only a save closes the layer here; clearing happens outside it and leaves it alone.
    layer.onOpenChange(false)
    onChange(signature)
  }
  const button = (
    <Button type="button" variant="ghost" size="sm" {...(!isLoaded && reach)}>
      <RiridaPen size={14} />
      {t(isSigned ? 'Change signature' : 'Click to Sign')}
    </Button>
  )
  return (
    <fieldset aria-label={label} className="signature">
      <SignatureImage value={value} />
      {isLoaded ? (
        <SignatureWays label={label} typedName={value.typedName} onSave={save} {...layer}>
          {button}
        </SignatureWays>
      ) : (
        button
      )}
      {isSigned && (
        <Button type="button" variant="ghost" size="sm" onClick={() => onChange({})}>
          {t('Clear')}
        </Button>
      )}
    </fieldset>
  )
}
