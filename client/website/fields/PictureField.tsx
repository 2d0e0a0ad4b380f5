import { type ChangeEvent, type ReactNode, useRef, useState } from 'react'
import { uploadFile } from '#client/core/files/uploads.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useText } from '#client/website/copy.ts'
import { isSitePicture } from '#common/website/findSiteProblems.ts'

interface PictureFieldProps {
  label: string
  value: string
  onChange: (value: string) => void
  /** What the picture shows, for those who do not see it. */
  alt?: string
  /** Lies over the picture. */
  children?: ReactNode
}

/** A picture of the website: by its address, by the name of one that the website brings along, or uploaded. */
export function PictureField({ label, value, onChange, alt = '', children }: PictureFieldProps) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  const [isUploading, setIsUploading] = useState(false)
  const [isRefused, setIsRefused] = useState(false)
  const [isTyping, setIsTyping] = useState(false)

  async function upload({ target }: ChangeEvent<HTMLInputElement>) {
    const [file] = target.files ?? []
    target.value = '' // the same file can be chosen again
    if (!file) return
    setIsUploading(true)
    setIsRefused(false)
    try {
      const { storage_key } = await uploadFile({ file, purpose: 'website' })
      onChange(`/uploads/${storage_key}`)
    } catch {
      setIsRefused(true)
    }
    setIsUploading(false)
  }

  return (
    <div>
      <FormField label={label} error={isRefused ? t('Upload a PNG, JPEG, WebP or GIF image up to 5 MB.') : undefined}>
        <div className="flex gap-sm">
          <Input
            dir="ltr"
            spellCheck={false}
            value={value}
            onFocus={() => setIsTyping(true)}
            onBlur={() => setIsTyping(false)}
            onChange={({ target }) => onChange(target.value)}
          />
          <Button type="button" variant="outline" busy={isUploading} onClick={() => input.current!.click()}>
            <RiridaUpload size={16} />
            {t('Upload')}
          </Button>
        </div>
      </FormField>
      <input
        ref={input}
        type="file"
        accept="image/png,image/jpeg,image/webp,image/gif"
        hidden
        onChange={event => void upload(event)}
      />
      {value && !isTyping && (
        <Preview key={value} address={value} alt={alt}>
          {children}
        </Preview>
      )}
    </div>
  )
}

/** What has only a name comes with the website, and cannot be seen from here. */
function Preview({ address, alt, children }: { address: string; alt: string; children: ReactNode }) {
  const t = useText()
  const [isBroken, setIsBroken] = useState(false)
  if (!isSitePicture(address)) return null
  if (!address.includes('/'))
    return <p className="mt-sm type-caption text-muted">{t('This picture comes with the website itself.')}</p>
  if (isBroken) return <p className="mt-sm type-caption text-danger">{t('There is no picture at this address.')}</p>
  return (
    <div className="relative mt-sm w-fit overflow-hidden rounded-md">
      <img
        src={resolveApiUrl(address)}
        alt={alt}
        className="max-h-[180px] max-w-full"
        onError={() => setIsBroken(true)}
      />
      {children}
    </div>
  )
}
