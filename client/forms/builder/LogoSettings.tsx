import { useRef } from 'react'
import { useText } from '#client/forms/builder/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { readSignaturePicture } from '#client/ui/fields/readSignaturePicture.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { FormElement } from '#common/forms/schema.ts'

interface LogoSettingsProps {
  field: FormElement
  change: (patch: Partial<FormElement>) => void
}

/** The picture lies in the form itself, and so is made small here. */
export function LogoSettings({ field, change }: LogoSettingsProps) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  async function take(file?: File) {
    if (!file) return
    if (!file.type.startsWith('image/'))
      return toast({ variant: 'destructive', title: t('Logo file must be an image') })
    try {
      change({ logoDataUrl: await readSignaturePicture(file), logoSource: 'upload' })
    } catch {
      toast({ variant: 'destructive', title: t('Could not read logo file') })
    }
  }
  return (
    <div className="form-row">
      <input
        ref={input}
        type="file"
        accept="image/*"
        hidden
        onChange={({ target }) => {
          void take(target.files?.[0])
          target.value = '' // else the same file could not be chosen again
        }}
      />
      <Button type="button" variant="outline" onClick={() => input.current!.click()}>
        {t('Choose Logo')}
      </Button>
      {field.logoDataUrl && (
        <Button type="button" variant="ghost" onClick={() => change({ logoDataUrl: '', logoSource: '' })}>
          {t('Remove Logo')}
        </Button>
      )}
    </div>
  )
}
