/*
 * Lists the templates of one kind with search, filters and the ways to their editor and history.
 * Search words and the archived switch go into the query, while the purpose narrows the records
 * that have already arrived. The kind, the texts and the editor come from the screen that uses it,
 * so one list serves messages and emails. Anyone who gets here can open the history; adding,
 * editing and restoring need the campaign capability.
 */
import '#client/crm/messaging/templates/templates.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { openTemplateHistory } from '#client/crm/messaging/templates/data.ts'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { templateDirection } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import {
  MESSAGE_PURPOSES,
  type MessageTemplatePurpose,
  type TemplateKind,
} from '#common/crm/messaging/templates/records.ts'

/**
 * K ties the kind to the editor, so that a screen cannot pair the records of one kind with the
 * editor of the other.
 */
interface TemplateListProps<K extends TemplateKind> {
  kind: K
  title: string
  description: string
  /** What people read who have written none yet. */
  invitation: string
  addLabel: string
  searchLabel: string
  /**
   * Called without a template for a new one, and with the chosen one for editing. An archived
   * template takes the same way: its button says 'Restore' but opens the editor too.
   */
  openEditor: (about: { template?: RecordOf<K> }) => void
}

/** What colleagues write again and again to customers. Whoever sends campaigns looks after it. */
export function TemplateList<K extends TemplateKind>(props: TemplateListProps<K>) {
  const { kind, title, description, invitation, addLabel, searchLabel, openEditor } = props
  const t = useText()
  const purposeLabel = usePurposeLabel()
  // Undefined until the access is known, which hides the buttons for adding and editing just as a
  // refusal does.
  const mayManage = useCrmGate().access?.capabilities.campaign
  const [typed, setTyped] = useState('')
  // Undefined means every purpose. Pressing the chip that is already chosen goes back to that.
  const [purpose, setPurpose] = useState<MessageTemplatePurpose>()
  // Switches between the two sets: the list shows either the archived templates or the others, not
  // both together.
  const [archived, setArchived] = useState(false)
  // The field shows typed at once, while the query waits for the settled text, so that not every
  // letter has to become a request.
  const text = useSettled(typed.trim())
  // Read as TemplateKind and not as K, which is why a template is cast to RecordOf<K> before it
  // goes to openEditor. The cast holds because the same kind is given to the query.
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords<TemplateKind>(kind, {
    query: { archived },
    text,
    sort: 'name',
  })
  // Choosing a purpose sends no request. With 20 records loaded, 5 of them for marketing, that
  // chip shows those 5, and loading more can add to them. A record without current content fits no
  // purpose and shows up only when none is chosen.
  const shown = purpose ? records.filter(({ current }) => current?.purpose === purpose) : records
  // Tells a search without results from a workspace without templates. Only the second gets the
  // invitation and the button to add one in the empty space.
  const isNarrowed = !!text || !!purpose || archived
  // Used in two places that take turns: in the header once there are records or a filter is set,
  // and otherwise in the empty state. It is falsy for those who may not manage templates, so both
  // places then stay without it.
  const add = mayManage && (
    <Button variant="secondary" onClick={() => openEditor({})}>
      <RiridaPlus size={16} aria-hidden />
      {addLabel}
    </Button>
  )
  // An error without records takes the place of the list. When records are there already, it
  // stands above them, so that a failed reload does not take away what could be read.
  return (
    <AppPage>
      <CrmPageHeader title={title} description={description} actions={(records.length > 0 || isNarrowed) && add} />
      <div className="message-templates-tools">
        <RiridaSearchInput
          aria-label={searchLabel}
          placeholder={searchLabel}
          maxLength={120}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
        {MESSAGE_PURPOSES.map(each => (
          <Chip
            key={each}
            aria-pressed={purpose === each}
            onClick={() => setPurpose(purpose === each ? undefined : each)}
          >
            {purposeLabel(each)}
          </Chip>
        ))}
        <Chip aria-pressed={archived} onClick={() => setArchived(!archived)}>
          {t('Archived')}
        </Chip>
      </div>
      {!records.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <>
          <ErrorNotice error={error} onRetry={reload} />
          {!shown.length && (
            <AppEmptyState
              illustration={<EmptyListDrawing />}
              title={isNarrowed ? t('No templates found.') : t('There are no templates yet.')}
              description={!isNarrowed && invitation}
              action={!isNarrowed && add}
            />
          )}
          <ul className="message-templates">
            {shown.map(template => (
              <li key={template.id}>
                <div>
                  <h2>
                    <bdi>{template.name}</bdi>
                  </h2>
                  <p className="type-caption text-muted">
                    {t('Version {0}', template.version)}
                    {template.current && (
                      <>
                        {' · '}
                        <bdi dir="ltr">{template.current.locale}</bdi> · {purposeLabel(template.current.purpose)}
                      </>
                    )}
                  </p>
                  {template.current && 'subject' in template.current && (
                    <p dir={templateDirection(template.current.subject) ?? 'auto'}>
                      <b>{template.current.subject}</b>
                    </p>
                  )}
                  <p dir={templateDirection(template.current?.body) ?? 'auto'}>{template.current?.body}</p>
                </div>
                <Button size="sm" variant="ghost" onClick={() => openTemplateHistory({ kind, template })}>
                  {t('Version history')}
                </Button>
                {mayManage && (
                  <Button size="sm" variant="outline" onClick={() => openEditor({ template: template as RecordOf<K> })}>
                    {template.archived ? t('Restore') : t('Edit')}
                  </Button>
                )}
              </li>
            ))}
          </ul>
          {hasMore && (
            <Button size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
              {t('More templates')}
            </Button>
          )}
        </>
      )}
    </AppPage>
  )
}
