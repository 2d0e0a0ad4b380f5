import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import type { Stored } from '#common/core/records.ts'
import type { Configured, Definition } from '#common/crm/configuration/definitions.ts'

interface DefinitionDialogProps {
  title: string
  /** What `useDefinition` answers. */
  definition: ComponentProps<typeof DraftDialog>['draft'] & {
    record?: Stored & Definition
    fields: Pick<Definition, 'name' | 'key'>
    overtaken: readonly string[]
    replace: (values: Partial<Pick<Definition, 'name' | 'key'>>) => void
    discard: () => void
    isMissing: boolean
    publishing?: { isOn: boolean; change: (isOn: boolean) => void }
  }
  /** Others know one by its code, which stays: only a new one can choose it. */
  hasFixedKey?: boolean
  /** Its code follows from what it is for: nobody is asked. */
  isKeyGiven?: boolean
  /** What its name is called there, if not just that. */
  nameLabel?: string
  /** What the button says that saves, if there is more to it. */
  saveLabel?: string
  /** False while something is missing that stands in the children. */
  canSave?: boolean
  /** Sends this, with what the children ask for. */
  save: (input: Configured) => Promise<unknown>
  onClose: () => void
  className?: string
  children: ReactNode
}

/** What the server says about records that stand in the way: where they are listed. */
const listInTheWay = (problem: unknown) =>
  isRequestError<{ list?: Record<string, string | boolean> }>(problem) ? problem.response?.data?.list : undefined

/**
 * Edits what a workspace defines for its CRM: its name and code, and below that what the children ask for. It can be put away, and one
 * with versions stays a draft until somebody publishes it.
 */
export function DefinitionDialog(props: DefinitionDialogProps) {
  const {
    title,
    definition,
    hasFixedKey,
    isKeyGiven,
    nameLabel,
    saveLabel,
    canSave = true,
    save,
    onClose,
    className,
    children,
  } = props
  const t = useText()
  const { record, publishing, isChanged } = definition
  const { name, key } = definition.fields
  const send = (archived: boolean) =>
    save({
      id: record?.id,
      revision: record?.record_revision,
      name: name.trim(),
      key: key.trim() || undefined,
      archived,
      ...(publishing && { publish: publishing.isOn }),
    })
  const isArchived = !!record?.archived

  return (
    <DraftDialog
      title={title}
      saveLabel={
        isArchived
          ? t('Restore')
          : (saveLabel ?? (!publishing ? t('Save') : publishing.isOn ? t('Publish') : t('Save draft')))
      }
      canSave={!!name.trim() && canSave && !definition.isMissing}
      draft={definition}
      save={() => send(false)}
      otherAction={
        isChanged
          ? { label: t('Discard draft'), does: definition.discard }
          : record && !isArchived
            ? { label: t('Archive'), does: () => send(true) }
            : undefined
      }
      onClose={onClose}
      wayOn={problem => {
        const list = listInTheWay(problem)
        return (
          list && (
            <Button size="sm" variant="secondary" asChild>
              <Link to={createPageUrl('CRM', list)} onClick={onClose}>
                {t('Show them')}
              </Link>
            </Button>
          )
        )
      }}
      className={className}
    >
      {definition.overtaken.length > 0 && (
        <Notice>{t('Somebody else has changed this too. If you save, yours replaces it.')}</Notice>
      )}
      <div className="flex flex-wrap gap-lg">
        <FormField label={nameLabel ?? t('Name')} className="min-w-[200px] flex-1">
          <Input
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new one begins with its name
            autoFocus={!record}
            dir="auto"
            maxLength={120}
            value={name}
            onChange={event => definition.replace({ name: event.target.value })}
          />
        </FormField>
        {!isKeyGiven && (
          <FormField label={t('Code')} className="w-[160px]">
            <Input
              dir="ltr"
              maxLength={60}
              placeholder={t('From the name')}
              disabled={hasFixedKey && !!record}
              value={key}
              onChange={event => definition.replace({ key: event.target.value })}
            />
          </FormField>
        )}
      </div>
      {children}
      {publishing && (
        <Checkbox checked={publishing.isOn} onCheckedChange={publishing.change}>
          {t('Publish this: it counts from now on')}
        </Checkbox>
      )}
    </DraftDialog>
  )
}
