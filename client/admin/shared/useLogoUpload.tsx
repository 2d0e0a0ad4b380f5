/*
 * Uploads a chosen picture and provides the button for it. The button opens a hidden file input,
 * whose change event starts the upload; progress shows in the button's text. The result goes to
 * onUploaded or onProblem, and the hook itself keeps neither the address nor the error.
 */
import { type ChangeEvent, type ComponentProps, useRef, useState } from 'react'
import { useText } from '#client/admin/shared/copy.ts'
import { integrations } from '#client/core/files/uploads.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface LogoUploadOptions extends Pick<ComponentProps<typeof Button>, 'variant'> {
  onUploaded: (logo: string) => void
  /** Hears also when there is none any more. */
  onProblem: (problem: string) => void
}

/** The button with which people choose the picture of a workspace, and whether it is on its way. */
export function useLogoUpload({ variant, onUploaded, onProblem }: LogoUploadOptions) {
  const t = useText()
  const { language } = useLanguage()
  const input = useRef<HTMLInputElement>(null)
  // Undefined means that nothing is being uploaded. 0 is already a running upload, so the test
  // below compares with undefined and not for truthiness.
  const [percent, setPercent] = useState<number>()
  const isUploading = percent !== undefined

  async function choose({ target }: ChangeEvent<HTMLInputElement>) {
    // The file has to be taken out before the input is emptied on the next line, which clears its
    // list of files too.
    const [file] = target.files ?? []
    target.value = '' // the same file can be chosen again
    if (!file) return
    setPercent(0)
    onProblem('')
    try {
      const { file_url } = await integrations.Core.UploadFile({
        file,
        purpose: 'workspace-logo',
        // Some uploads do not tell their total size; the 0 then avoids a division by zero. With 50
        // of 200 bytes loaded it shows 25.
        onUploadProgress: ({ loaded, total }) => setPercent(total ? Math.round((100 * loaded) / total) : 0),
      })
      // Still inside the try, so an error thrown by the caller's handler is reported as a problem
      // as well.
      onUploaded(file_url)
    } catch (error) {
      onProblem(requestErrorText(error, language, t('Logo upload failed. Please try again.')))
    }
    // Reached after success and failure alike, because the catch does not throw again. Without it
    // the button would stay disabled.
    setPercent(undefined)
  }

  // The input is part of the returned element, which is why the ref can be taken as set when the
  // button is clicked. Both have to stay in the same fragment.
  const button = (
    <>
      <Button type="button" variant={variant} size="sm" disabled={isUploading} onClick={() => input.current!.click()}>
        {isUploading ? t('Uploading… {0}%', percent) : t('Choose a logo')}
      </Button>
      <input ref={input} type="file" accept="image/*" hidden onChange={event => void choose(event)} />
    </>
  )
  return { isUploading, button }
}
