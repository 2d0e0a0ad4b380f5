import { countOldMessages } from '#client/admin/data.ts'
import { useText } from '#client/admin/rules/copy.ts'
import { DAY_MINUTES, Limit } from '#client/admin/rules/Limit.tsx'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import type { SecurityPolicy } from '#common/admin/securityPolicy.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

const limits = [30, 90, 180, 365, 730].map(days => days * DAY_MINUTES)

interface ChatRulesProps {
  value: SecurityPolicy
  onChange: (change: Partial<SecurityPolicy>) => void
  /** The choice is not saved yet. */
  isNew: boolean
}

/** For how long the workspace keeps what people write in its channels. */
export function ChatRules({ value: { chat_retention_days: days }, onChange, isNew }: ChatRulesProps) {
  const t = useText()
  return (
    <SettingsPanel
      icon={RiridaPlainChat}
      title={t('Conversations')}
      description={t('For how long the channels of the workspace keep their messages.')}
      bodyClassName="grid gap-lg"
    >
      <Limit
        label={t('Delete messages after')}
        hint={t('Pinned messages stay, and so does a message for as long as it has newer replies.')}
        never={t('Never')}
        value={days && days * DAY_MINUTES}
        options={limits}
        onChange={minutes => onChange({ chat_retention_days: minutes && minutes / DAY_MINUTES })}
      />
      {isNew && !!days && <Loss key={days} days={days} />}
    </SettingsPanel>
  )
}

/** What the choice would delete. */
function Loss({ days }: { days: number }) {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, reload } = useAnswer(() => countOldMessages({ days }))
  if (error) return <ErrorNotice error={error} onRetry={reload} />
  if (!answer) return <output className="text-muted">{t('Counting older messages…')}</output>
  if (!answer.count) return <output className="text-muted">{t('No message is that old yet.')}</output>
  return (
    <Notice tone="danger">
      {answer.count === 1
        ? t('One message is older. From tomorrow on it is deleted for everybody, and nobody can bring it back.')
        : t(
            '{0} messages are older. From tomorrow on they are deleted for everybody, and nobody can bring them back.',
            formatNumber(answer.count, language),
          )}
    </Notice>
  )
}
