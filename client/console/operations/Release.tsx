import { platformAdmin } from '#client/console/data.ts'
import { useText } from '#client/console/operations/copy.ts'
import { Facts } from '#client/console/operations/Facts.tsx'
import { useConsoleAnswer } from '#client/console/shared/useConsoleAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaRocket } from '#client/ui/icons/RiridaRocket.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

const readRelease = () => platformAdmin.getRelease({})

/** What is running, and how it is kept safe. */
export function Release() {
  const t = useText()
  const { formatDate } = useDates()
  const { answer, error, reload } = useConsoleAnswer(readRelease)
  return (
    <>
      <SettingsPanel icon={RiridaRocket} title={t('Release')} description={t('What is running now.')}>
        {answer ? (
          <Facts
            facts={[
              [t('Build'), answer.build],
              [t('Running since'), formatDate(answer.startedAt, { dateStyle: 'medium', timeStyle: 'short' })],
              ['Node.js', answer.node],
              ['PostgreSQL', answer.database],
            ]}
          />
        ) : (
          <UnreadRecords error={error as Error | null} reload={reload} />
        )}
      </SettingsPanel>
      <SettingsPanel icon={RiridaArchive} title={t('Backups')}>
        <p>
          {t(
            'Ririda makes none by itself. Copy its data folder while the server is stopped, and the database too if that runs elsewhere.',
          )}
        </p>
      </SettingsPanel>
    </>
  )
}
