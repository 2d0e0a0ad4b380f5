import { useText } from '#client/roles/machines/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

interface CopyFieldProps {
  label: string
  value: string
  hint?: string
}

/** A text that belongs elsewhere, with a button that copies it. */
export function CopyField({ label, value, hint }: CopyFieldProps) {
  const t = useText()
  const copy = () =>
    writeClipboardText(value).then(
      () => toast({ title: t('Copied') }),
      () => toast({ variant: 'destructive', title: t('Could not be copied') }),
    )
  return (
    <FormField label={label} hint={hint}>
      <div className="flex gap-sm">
        <Input readOnly dir="ltr" value={value} onFocus={event => event.target.select()} />
        <Button type="button" variant="outline" onClick={() => void copy()}>
          <RiridaCopy size={16} />
          {t('Copy')}
        </Button>
      </div>
    </FormField>
  )
}
