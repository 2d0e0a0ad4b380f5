import '#client/ui/kit/Field.css'
import { type ChangeEvent, useId, useRef, useState } from 'react'
import { useText } from '#client/admin/general/copy.ts'
import { integrations } from '#client/core/files/uploads.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface WorkspaceLogoProps {
  workspace: { name: string; logo_url: string }
  onChange: (logo: string) => void
}

/** The sign of a workspace: a picture, or its initials. */
export function WorkspaceLogo({ workspace, onChange }: WorkspaceLogoProps) {
  const t = useText()
  const { language } = useLanguage()
  const input = useRef<HTMLInputElement>(null)
  const id = useId()
  const [percent, setPercent] = useState<number>()
  const [problem, setProblem] = useState('')

  async function choose({ target }: ChangeEvent<HTMLInputElement>) {
    const [file] = target.files ?? []
    target.value = '' // the same file can be chosen again
    if (!file) return
    setPercent(0)
    setProblem('')
    try {
      const { file_url } = await integrations.Core.UploadFile({
        file,
        purpose: 'workspace-logo',
        onUploadProgress: ({ loaded, total }) => setPercent(total ? Math.round((100 * loaded) / total) : 0),
      })
      onChange(file_url)
    } catch (error) {
      setProblem(requestErrorText(error, language, t('Logo upload failed. Please try again.')))
    }
    setPercent(undefined)
  }

  return (
    <fieldset aria-labelledby={id}>
      <div id={id} className="rd-label">
        {t('Logo')}
      </div>
      <div className="flex items-center gap-md">
        <WorkspaceMark workspace={workspace} />
        <Button
          type="button"
          variant="outline"
          size="sm"
          disabled={percent !== undefined}
          onClick={() => input.current!.click()}
        >
          {percent === undefined ? t('Choose a logo') : t('Uploading… {0}%', percent)}
        </Button>
        {workspace.logo_url && (
          <Button type="button" variant="ghost" size="sm" onClick={() => onChange('')}>
            {t('Remove')}
          </Button>
        )}
        <input ref={input} type="file" accept="image/*" hidden onChange={event => void choose(event)} />
      </div>
      {problem && (
        <Notice tone="danger" className="mt-md">
          {problem}
        </Notice>
      )}
    </fieldset>
  )
}
