import type { ComponentProps } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import {
  definitionLabel,
  type DefinitionKind,
  type VersionedDefinition,
} from '#common/crm/configuration/definitions.ts'

interface DefinitionListProps<K extends DefinitionKind> {
  kind: K
  icon: ComponentProps<typeof SettingsPanel>['icon']
  title: string
  description: string
  /** What stands below the name of each. */
  describe: (record: RecordOf<K>) => string
  /** Opens the editor, for a new one too. */
  edit: (record?: RecordOf<K>) => void
  words: {
    add: string
    /** There is none yet. */
    none: string
    /** For those who only read this. */
    closed: string
  }
  /** Shows those that are archived too. */
  isWhole?: boolean
}

/** What a workspace has defined for its CRM, such as its pipelines. Whoever configures the CRM changes it right here. */
export function DefinitionList<K extends DefinitionKind>(props: DefinitionListProps<K>) {
  const { kind, icon, title, description, describe, edit, words, isWhole } = props
  const t = useText()
  const { language } = useLanguage()
  const mayConfigure = useCrmGate().access?.capabilities.configure
  const search = { query: (isWhole ? {} : { archived: false }) as object, sort: 'created_date' } as const
  const { records, isLoading, error, reload } = useRecords<K>(kind, search)
  const stateOf = (record: RecordOf<K> & Partial<VersionedDefinition>) =>
    joinFacts([record.archived && t('Archived'), record.drafted_at && t('Draft')])
  return (
    <SettingsPanel icon={icon} title={title} description={description}>
      {records.map(record => (
        <div key={record.id} className="flex flex-wrap items-center gap-md py-sm">
          <div className="min-w-[200px] flex-1">
            <p className="font-medium">
              <bdi>{definitionLabel(record, language)}</bdi>
              <span className="ms-sm type-caption text-muted">{stateOf(record)}</span>
            </p>
            <p className="type-caption text-muted">
              <bdi>{describe(record)}</bdi>
            </p>
          </div>
          {mayConfigure && (
            <Button variant="outline" size="sm" onClick={() => edit(record)}>
              {t('Review and edit')}
            </Button>
          )}
        </div>
      ))}
      {!records.length &&
        (error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          // While it loads, its room is kept.
          <p className={isLoading ? 'invisible' : 'text-muted'}>{words.none}</p>
        ))}
      {mayConfigure ? (
        <Button variant="outline" size="sm" className="mt-sm" onClick={() => edit()}>
          {words.add}
        </Button>
      ) : (
        <p className="type-caption text-muted">{words.closed}</p>
      )}
    </SettingsPanel>
  )
}
