import { normalizeEmail } from '#common/access/principals.ts'
import { wordsOf } from '#common/core/words.ts'
import { firstText, type MemberDirectoryEntry, memberDisplayName, profileOf } from '#common/people/memberDirectory.ts'

/** Any record of a person. */
export interface PersonFields {
  email?: string | null
  user_email?: string | null
}

/** A person whom somebody can choose. */
export interface PersonProfile {
  email: string
  name: string
  avatar_url: string
  /** What else tells who it is, such as their role. A search finds it too. */
  detail?: string
}

const pictureFields = (...others: string[]) => [
  'avatar_url',
  'avatarUrl',
  'photo_url',
  'photoUrl',
  ...others,
  'image_url',
  'imageUrl',
  'image',
]
const ownFields = [
  ...pictureFields('profile_image', 'profileImage'),
  'avatar',
  'picture',
  'otherParticipantAvatar',
  'other_participant_avatar',
]
const participantFields = [...pictureFields(), 'picture']
const profileFields = [...pictureFields('profile_image', 'profileImage'), 'avatar', 'picture']

/** The address of somebody's picture, also when the record is a conversation with them. */
export function personAvatarUrl(record: object | null | undefined) {
  const { otherParticipant } = (record ?? {}) as { otherParticipant?: object | null }
  return (
    firstText(record, ownFields) ??
    firstText(otherParticipant, participantFields) ??
    firstText(profileOf(record), profileFields) ??
    ''
  )
}

const emailOf = ({ email, user_email }: PersonFields) => normalizeEmail(email) || normalizeEmail(user_email)

export const personName = (person: PersonFields) => memberDisplayName(person, null, emailOf(person))

/** Those with these addresses, as the directory knows them. Of whoever is not in it, the address is all there is. */
export const findProfiles = (members: readonly MemberDirectoryEntry[], emails: readonly string[]) =>
  emails.map(email => members.find(member => member.email === email) ?? { email })

/** Finding out what somebody is called takes a while for thousands, and a screen can have many pickers. */
const profiles = new WeakMap<PersonFields, PersonProfile>()

/** Each person once, as the first record has them. */
export function toProfiles(members: readonly PersonFields[]): PersonProfile[] {
  const found = new Map<string, PersonProfile>()
  for (const member of members) {
    let profile = profiles.get(member)
    if (!profile) {
      // Whose people they are, if not the workspace's own.
      const { partner_name: detail } = member as Partial<MemberDirectoryEntry>
      profile = {
        email: emailOf(member),
        name: personName(member),
        avatar_url: personAvatarUrl(member),
        ...(detail && { detail }),
      }
      profiles.set(member, profile)
    }
    if (profile.email && !found.has(profile.email)) found.set(profile.email, profile)
  }
  return [...found.values()]
}

const searchTexts = new WeakMap<PersonProfile, string>()

/** Whether somebody's name or address has all these words, or parts of them, however their letters are typed. */
export function matchesSearch(profile: PersonProfile, words: readonly string[]) {
  let text = searchTexts.get(profile)
  if (text === undefined) {
    text = wordsOf(`${profile.name} ${profile.email} ${profile.detail ?? ''}`).join(' ')
    searchTexts.set(profile, text)
  }
  return words.every(word => text.includes(word))
}

/** The same options, with those that are chosen at the front. */
export function selectedFirst<Option extends object>(
  options: readonly Option[],
  selected: string | readonly (string | null | undefined)[] | null | undefined,
  keyOf: (option: Option) => unknown = option => emailOf(option as PersonFields),
) {
  const chosen = new Set([selected].flat().map(normalizeEmail).filter(Boolean))
  const isChosen = (option: Option) => chosen.has(normalizeEmail(keyOf(option)))
  return [...options.filter(isChosen), ...options.filter(option => !isChosen(option))]
}
