import { normalizeEmail } from '#common/access/principals.ts'
import { wordsOf } from '#common/core/words.ts'
import { firstText, memberDisplayName, profileOf } from '#common/people/memberDirectory.ts'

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

/** Each person once, as the first record has them. */
export function toProfiles(members: readonly PersonFields[]): PersonProfile[] {
  const profiles = new Map<string, PersonProfile>()
  for (const member of members) {
    const email = emailOf(member)
    if (email && !profiles.has(email))
      profiles.set(email, { email, name: personName(member), avatar_url: personAvatarUrl(member) })
  }
  return [...profiles.values()]
}

const known = new WeakMap<PersonProfile, string>()

/** Whether somebody's name or address has all these words, or parts of them, however their letters are typed. */
export function matchesSearch(profile: PersonProfile, words: readonly string[]) {
  let text = known.get(profile)
  if (text === undefined) {
    text = wordsOf(`${profile.name} ${profile.email}`).join(' ')
    known.set(profile, text)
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
