/*
 * Archives or restores all profiles of one customer in a single request, once a reason is written.
 * The profile passed in only serves to find the group through useProfiles; the direction, the
 * names shown and the ids sent all come from that group.
 */
import { useText } from '#client/crm/customers/copy.ts'
import { archiveGroup } from '#client/crm/customers/data.ts'
import { ReasonField } from '#client/crm/customers/identity/ReasonField.tsx'
import { useProfiles } from '#client/crm/customers/shared/useProfiles.ts'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface GroupArchiveDialogProps {
  profiles: RecordOf<'CrmCustomer'>[]
  onClose: () => void
}

/**
 * Only the first of the passed profiles is used, so there must be at least one.
 */
export default function GroupArchiveDialog({ profiles: [first], onClose }: GroupArchiveDialogProps) {
  const t = useText()
  const { profiles } = useProfiles(first!)
  const { id: customer_id, name, archived_at } = profiles[0]!
  // It stays what they have begun, also when somebody else was faster.
  const draft = useCrmDraft('CRM_CUSTOMER', { evidence: '' }, `archive all ${customer_id}`)
  const { evidence } = draft.fields
  // The first profile of the group decides for all: if it has an archived_at, this is false and
  // the request restores each listed profile, also when their states differ.
  const archived = !archived_at
  // The ids are those of the profiles listed in the dialog, so what is sent matches what is read
  // there. The evidence goes as typed; trimming only serves to keep the save button off for blank
  // text.
  const asked = { customer_id, profile_ids: profiles.map(({ id }) => id), archived, evidence }
  return (
    <DraftDialog
      title={archived ? t('Archive all customer profiles') : t('Restore all customer profiles')}
      description={t(
        'This applies to every original profile. Queued messages check eligibility again before dispatch.',
      )}
      saveLabel={archived ? t('Archive all profiles') : t('Restore all profiles')}
      canSave={!!evidence.trim()}
      draft={draft}
      save={() => draft.request.send(archiveGroup, asked, name)}
      onClose={onClose}
    >
      <div>
        {t('Profiles: {0}', profiles.length)}
        <ul>
          {profiles.map(profile => (
            <li key={profile.id}>
              <bdi>{profile.name}</bdi>
            </li>
          ))}
        </ul>
      </div>
      <ReasonField
        label={t('Reason for this change')}
        value={evidence}
        onChange={next => draft.update('evidence', next)}
      />
    </DraftDialog>
  )
}
