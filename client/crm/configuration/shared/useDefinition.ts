import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import type {
  ContentOf,
  DefinitionKind,
  VersionedDefinition,
  VersionOf,
} from '#common/crm/configuration/definitions.ts'

/**
 * Holds what somebody types into the editor of a definition. `read` makes the fields of the form of what it says now; of a new one that
 * is nothing. `versions` names the kind in which its versions lie, if it has any: then this is its draft, or what was published last.
 *
 * `isPublished`: what people save counts at once, unless they say otherwise. `subject`: for what there is one at most, so that what was
 * typed for it stays with that.
 *
 *     const definition = useDefinition('CrmQueue', queue, now => ({ timezone: now?.timezone ?? browserTimeZone() }))
 *     <DefinitionDialog definition={definition} save={input => definition.request.send(configureQueue, { ...input, timezone }, input.name)} …>
 */
export function useDefinition<K extends DefinitionKind, Content extends object>(
  kind: K,
  opened: RecordOf<K> | undefined,
  read: (now: ContentOf<K> | undefined) => Content,
  versions?: `${K}Version` & Kind,
  { isPublished = false, subject = opened?.id ?? (kind as string) } = {},
) {
  const { record = opened } = useRecord<K>(kind, opened?.id)
  const { version = 0 } = (record ?? {}) as Partial<VersionedDefinition>
  const wanted = { query: { definition_id: opened?.id, version: [0, version] } as object, limit: 2 }
  const known = useRecords<Kind>(versions ?? kind, versions && opened ? wanted : null)
  const contents = known.records as unknown as readonly VersionOf<ContentOf<K>>[]
  const content = versions ? (contents.find(each => !each.version) ?? contents[0]) : record
  const draft = useCrmDraft(
    'CRM_CONFIGURATION',
    { name: record?.name ?? '', key: record?.key ?? '', ...read(content as ContentOf<K> | undefined) },
    subject,
  )
  const [publish, setPublish] = useState(isPublished)
  return {
    ...draft,
    record,
    /** What it says is on its way: until then nobody saves it. */
    isMissing: !!opened && !content,
    /** Whether it counts once it is saved, or stays a draft. */
    publishing: versions ? { isOn: publish, change: setPublish } : undefined,
  }
}
