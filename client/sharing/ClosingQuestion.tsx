import { useText } from '#client/sharing/copy.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { type PersonFields, personName } from '#client/ui/people/personProfile.ts'

interface ClosingQuestionProps {
  /** Who is about to be added. */
  name: string
  /** The first of those who would lose access, and how many there are. */
  people: readonly PersonFields[]
  count: number
  share: (keepsOpen: boolean) => Promise<unknown>
  onClose: () => void
}

/** Asks, before something that is open to everybody is shared with one, whether the others keep it. */
export function ClosingQuestion({ name, people, count, share, onClose }: ClosingQuestionProps) {
  const t = useText()
  return (
    <FormDialog
      title={t('Add {0}', name)}
      saveLabel={t('Keep it open to everybody')}
      save={() => share(true)}
      otherAction={{ label: t('Only for those who are listed'), does: () => share(false) }}
      onClose={onClose}
    >
      <p>{t('All members of the workspace can open this, and edit it as far as their role allows.')}</p>
      {count > 0 && (
        <div>
          <p>{t('If it is only for those who are listed, these lose it:')}</p>
          <ul>
            {people.map((profile, at) => (
              <li key={at} className="flex min-h-row items-center gap-sm">
                <PersonAvatar profile={profile} size={20} />
                <bdi className="truncate">{personName(profile)}</bdi>
              </li>
            ))}
            {count > people.length && <li className="text-muted">{t('And {0} more', count - people.length)}</li>}
          </ul>
        </div>
      )}
    </FormDialog>
  )
}
