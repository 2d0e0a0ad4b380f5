import { platformAdmin } from '#client/console/data.ts'
import { useText } from '#client/console/operations/copy.ts'
import { Facts } from '#client/console/operations/Facts.tsx'
import { useConsoleAnswer } from '#client/console/shared/useConsoleAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

const readCapacity = () => platformAdmin.getCapacity({})

/** How much the service stores, and how much room is left. */
export function Capacity() {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, reload } = useConsoleAnswer(readCapacity)
  const size = (bytes: number) => formatFileSize(bytes, language)
  return (
    <SettingsPanel
      icon={RiridaGauge}
      title={t('Capacity')}
      description={t('How much the service stores, and how much room is left for it.')}
    >
      {answer ? (
        <Facts
          facts={[
            [t('Free on the disk'), t('{0} of {1}', size(answer.freeBytes), size(answer.diskBytes))],
            [t('Database'), size(answer.databaseBytes)],
            [t('Records, roughly'), formatNumber(answer.records, language)],
            [t('Files'), t('{0} in {1} files', size(answer.fileBytes), formatNumber(answer.files, language))],
          ]}
        />
      ) : (
        <UnreadRecords error={error as Error | null} reload={reload} />
      )}
    </SettingsPanel>
  )
}
