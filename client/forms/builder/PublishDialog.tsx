import '#client/ui/kit/Field.css'
import { type ReactNode, useState } from 'react'
import type { useRequest } from '#client/core/requests/useRequest.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { copyPublicLink, hasPublicPage, publicFormUrl } from '#client/forms/builder/publicFormUrl.ts'
import { useRegistrationAvailability } from '#client/office/shared/useRegistrationAvailability.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import { type OpenSeries, seriesIdsOf } from '#common/office/registration.ts'

interface PublishDialogProps {
  form?: RecordOf<'Form'>
  /** As it is about to be published. */
  schema: FormSchema
  canBePublic: boolean
  request: ReturnType<typeof useRequest>
  publish: (makePublic: boolean) => Promise<unknown>
  onClose: () => void
  /** Where the form lies. */
  children: ReactNode
}

/** The series of those official numbers that come with a response, but not if a visitor sends it. */
function findClosedSeries(schema: FormSchema, series: OpenSeries[]) {
  const closed = series.filter(({ publicEnabled }) => !publicEnabled)
  const wanted = formSchemaElements(schema)
    .filter(({ type, registration }) => type === 'REGISTRATION_NUMBER' && registration?.trigger !== 'finalize')
    .map(({ registration }) => seriesIdsOf(registration))
    .filter(ids => ids.every(id => closed.some(each => each.id === id))) // one that is open is enough
    .flat()
  return closed.filter(({ id }) => wanted.includes(id))
}

export function PublishDialog(props: PublishDialogProps) {
  const { form, schema, canBePublic, request, publish, onClose, children } = props
  const t = useText()
  const [isPublic, setIsPublic] = useState(!!form?.is_public)
  const mayBePublic = canBePublic || !!form?.is_public
  const { series } = useRegistrationAvailability(getActiveWorkspaceId(), isPublic, 'FormResponse')
  const closed = isPublic ? findClosedSeries(schema, series) : []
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
          {closed.map(({ id, name }) => (
            <p key={id} className="rd-hint">
              {t('Visitors get no official number: the series “{0}” is not open to them.', name)}
            </p>
          ))}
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
