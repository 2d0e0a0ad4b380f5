/*
 * Shows the logo of a workspace with the means to replace or remove it. It keeps only the last
 * upload problem itself; the logo belongs to the parent, which learns of a new address or of an
 * empty string through onChange and has to pass the workspace down again for the mark to change.
 */
import '#client/ui/kit/Field.css'
import { useId, useState } from 'react'
import { useText } from '#client/admin/general/copy.ts'
import { useLogoUpload } from '#client/admin/shared/useLogoUpload.tsx'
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
  const id = useId()
  // An empty string means no problem. The upload hook sets it back to that when the next upload
  // begins, which takes the old notice away.
  const [problem, setProblem] = useState('')
  const { button } = useLogoUpload({ variant: 'outline', onUploaded: onChange, onProblem: setProblem })
  return (
    <fieldset aria-labelledby={id}>
      <div id={id} className="rd-label">
        {t('Logo')}
      </div>
      <div className="flex items-center gap-md">
        <WorkspaceMark workspace={workspace} />
        {button}
        {workspace.logo_url && (
          <Button type="button" variant="ghost" size="sm" onClick={() => onChange('')}>
            {t('Remove')}
          </Button>
        )}
      </div>
      {problem && (
        <Notice tone="danger" className="mt-md">
          {problem}
        </Notice>
      )}
    </fieldset>
  )
}
