import '#client/ui/kit/Field.css'
import { type ReactNode, useState } from 'react'
import type { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { copyPublicLink, hasPublicPage, publicFormUrl } from '#client/forms/builder/publicFormUrl.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface PublishDialogProps {
  form?: RecordOf<'Form'>
  canBePublic: boolean
  request: ReturnType<typeof useRequest>
  publish: (makePublic: boolean) => Promise<unknown>
  onClose: () => void
  /** Where the form lies. */
  children: ReactNode
}

export function PublishDialog({ form, canBePublic, request, publish, onClose, children }: PublishDialogProps) {
  const t = useText()
  const [isPublic, setIsPublic] = useState(!!form?.is_public)
  const mayBePublic = canBePublic || !!form?.is_public
  return (
    <FormDialog
      title={t('Publish Form')}
      saveLabel={t('Publish')}
      request={request}
      save={() => publish(isPublic)}
      onClose={onClose}
    >
      {children}
      {hasPublicPage() && (
        <div className="flex min-w-0 flex-col gap-sm">
          <Checkbox checked={isPublic} disabled={!mayBePublic} onCheckedChange={setIsPublic}>
            {t('Anyone with the link can fill it in')}
          </Checkbox>
          {!mayBePublic && <p className="rd-hint">{t('The workspace owner allows no public links.')}</p>}
          {isPublic && form && (
            <div className="form-row">
              <span dir="ltr" className="min-w-0 flex-1 truncate">
                {publicFormUrl(form.id)}
              </span>
              <RiridaIconButton
                label={t('Copy public link')}
                onClick={() => void copyPublicLink(form.id, t('Public link copied'))}
              >
                <RiridaCopy />
              </RiridaIconButton>
            </div>
          )}
        </div>
      )}
    </FormDialog>
  )
}
