import { toProfiles } from '#client/ui/people/personProfile.ts'
import { foldLetters } from '#common/core/words.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'
import { type MentionOptions, ORLEK, specialMentionIds } from '#common/people/mentions.ts'

type FindMention = NonNullable<MentionOptions['resolveLegacyMention']>

/**
 * Who is meant by "@[Ada]", as it is copied from where somebody writes. Of two people with the same name nobody is, until the
 * person says so.
 */
export function mentionByName(
  members: readonly MemberDirectoryEntry[],
  special?: string | readonly string[],
): FindMention {
  return ({ prefix, label }) => {
    if (prefix !== '@') return
    const name = foldLetters(label)
    const group = specialMentionIds(special).find(id => (id === 'assistant' ? ORLEK.id : id) === name)
    if (group === 'assistant') return { mentionType: group, mentionId: ORLEK.id, label: ORLEK.name }
    if (group) return { mentionType: group, mentionId: group }
    const found = toProfiles(members).filter(person =>
      [person.name, person.email].some(known => foldLetters(known) === name),
    )
    const [person] = found
    return found.length === 1 ? { mentionType: 'people', mentionId: person!.email, label: person!.name } : undefined
  }
}
