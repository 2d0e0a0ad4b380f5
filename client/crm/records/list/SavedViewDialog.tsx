/*
 * Creates, updates or deletes a saved view, all in the same draft dialog. Without an existing view
 * it creates one, with one it updates it, and with the removal flag as well it deletes it. Name,
 * visibility and layout are edited in the draft, while filters and presentation are taken straight
 * from the list as it looks now. Updates and deletions carry the revision that was opened, and the
 * dialog blocks saving when a newer one turns up.
 */
import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { deleteSavedView, saveSavedView } from '#client/crm/records/list/data.ts'
import { useLayouts } from '#client/crm/records/list/useLayouts.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf, Records } from '#common/core/records.ts'

type SavedView = RecordOf<'CrmSavedView'>
/**
 * The part of a view that can be read off the list. Name and visibility are missing because the
 * user gives them in the dialog.
 */
export type SavedViewFields = Pick<Records['CrmSavedView'], 'kind' | 'layout' | 'filters' | 'presentation'>

export interface SavedViewDialogProps {
  /** How the list looks now: this is what is saved. */
  current: SavedViewFields
  /** The view that is changed, if it is no new one. */
  existing?: SavedView
  /** It is taken away instead. */
  isRemoval?: boolean
  /** Hears which view the list looks like now. */
  onSaved: (id: string) => void
  onClose: () => void
}

/** Keeps how a list looks under a name, or takes such a view away. */
export default function SavedViewDialog({ current, existing, isRemoval, onSaved, onClose }: SavedViewDialogProps) {
  const t = useText()
  // The layout is not taken from here, because the user can still change it. It only gives the
  // draft its starting value.
  const { kind, filters, presentation } = current
  // Keeps the view as it was when the dialog opened. Later values of the prop are ignored, which
  // is what lets the check below notice a change.
  const [opened] = useState(existing)
  // When a view is updated, its name and visibility are the starting values, but the layout starts
  // from the current list and not from the stored view. A new view has no id yet, so its kind
  // stands in as the last argument.
  const draft = useCrmDraft(
    'CRM_VIEW',
    { name: opened?.name ?? '', visibility: opened?.visibility ?? 'PERSONAL', layout: current.layout },
    opened?.id ?? kind,
  )
  const { name, visibility, layout } = draft.fields
  const latest = useRecord('CrmSavedView', opened?.id).record
  // Opened at revision 4 and now at 5 means somebody changed the view in between. While a request
  // is open the check is off, so that a revision raised by this dialog's own save does not count
  // as a foreign change. For a new view it is always false.
  const isStale = !!latest && !!opened && latest.record_revision !== opened.record_revision && !draft.request.open
  const layouts = useLayouts(kind)

  async function save() {
    // Deleting sends the opened revision and does not call `onSaved`, since there is no view left
    // for the list to look like.
    if (opened && isRemoval) {
      await draft.request.send(deleteSavedView, { view_id: opened.id, revision: opened.record_revision }, opened.name)
    } else {
      const fields = { kind, name: name.trim(), visibility, layout, filters, presentation }
      // Undefined for a new view. Spreading undefined adds nothing, so the request then has
      // neither `view_id` nor `revision`.
      const about = opened && { view_id: opened.id, revision: opened.record_revision }
      // The id comes from the answer, so a new view is reported under the id it has just been
      // given. If sending throws, `onSaved` is not reached.
      onSaved((await draft.request.send(saveSavedView, { ...about, ...fields }, fields.name)).id)
    }
  }
  // A stale view disables both the fields and saving, leaving only the advice to reopen.
  // Visibility can be chosen only for a new view; for an existing one the select is disabled. Its
  // handler turns anything other than WORKSPACE into PERSONAL, so an unexpected value ends up as
  // the narrower choice. Spaces alone do not count as a name.
  return (
    <DraftDialog
      title={isRemoval ? t('Delete saved view') : opened ? t('Update saved view') : t('Save current view')}
      description={t(
        'Save reusable filters, columns, sorting and layout. Records are always read with your current access.',
      )}
      saveLabel={isRemoval ? t('Delete view') : t('Save')}
      tone={isRemoval ? 'danger' : undefined}
      canSave={!isStale && !!name.trim()}
      draft={draft}
      save={save}
      onClose={onClose}
    >
      {isStale && (
        <Notice tone="warning">{t('This view changed. Close this window and reopen its latest version.')}</Notice>
      )}
      {isRemoval ? (
        <p>
          {t('Delete this view. Customer records and your current filters are retained.')}{' '}
          <b dir="auto">{opened?.name}</b>
        </p>
      ) : (
        <fieldset disabled={isStale} className="contents">
          <FormField label={t('View name')}>
            <Input
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
              autoFocus
              required
              maxLength={80}
              dir="auto"
              value={name}
              onChange={event => draft.update('name', event.target.value)}
            />
          </FormField>
          <FormField label={t('View visibility')}>
            <Select
              value={visibility}
              disabled={!!opened}
              onValueChange={value => draft.update('visibility', value === 'WORKSPACE' ? value : 'PERSONAL')}
            >
              <SelectTrigger>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                <SelectItem value="PERSONAL">{t('Only me')}</SelectItem>
                <SelectItem value="WORKSPACE">{t('Authorized CRM colleagues')}</SelectItem>
              </SelectContent>
            </Select>
          </FormField>
          <ChoiceField
            label={t('Layout')}
            value={layout}
            onChange={value => draft.update('layout', value)}
            options={layouts}
          />
          <Notice>
            {t(
              'Save the current status, ownership, archive and configuration filters. Title search and customer filters are excluded.',
            )}{' '}
            {opened && t('The saved filters will be replaced with your current list filters.')}
          </Notice>
        </fieldset>
      )}
    </DraftDialog>
  )
}
