/*
 * Shows a person's picture with initials as the fallback, the background colour being worked out
 * from the name.
 */
import type { ComponentProps } from 'react'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { automaticColor } from '#client/ui/icons/entities/entityColors.ts'
import { initialsOf } from '#client/ui/icons/entities/initialsOf.ts'
import { Avatar, AvatarFallback, AvatarImage } from '#client/ui/kit/Avatar.tsx'
import { type PersonFields, personAvatarUrl, personName } from '#client/ui/people/personProfile.ts'

interface FaceProps extends ComponentProps<typeof Avatar> {
  name: string
  src?: string | null
}

/** Somebody's picture, or their letters in a colour that is theirs everywhere. */
export function Face({ name, src, ...props }: FaceProps) {
  // Props are spread last, so a `color` from the caller replaces the automatic one. The empty
  // `alt` keeps screen readers from announcing the picture.
  return (
    <Avatar color={automaticColor(name)} {...props}>
      <AvatarFallback>{initialsOf(name)}</AvatarFallback>
      <AvatarImage src={resolveApiUrl(src)} alt="" />
    </Avatar>
  )
}

/**
 * Leaves out `color`, so that a person's colour comes from the name alone.
 */
interface PersonAvatarProps extends Omit<ComponentProps<typeof Avatar>, 'color'> {
  profile: PersonFields
}

/** The small picture of a person beside their name. */
export function PersonAvatar({ profile, ...props }: PersonAvatarProps) {
  return <Face name={personName(profile)} src={personAvatarUrl(profile)} {...props} />
}
