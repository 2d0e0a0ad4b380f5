import '#client/tasks/fields/Fields.css'
import '#client/ui/fields/FieldInputs.css'
import type { CSSProperties } from 'react'
import { attachmentFileName } from '#client/core/files/attachments.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import { openableUrl, urlDisplayText } from '#client/tasks/fields/fieldLinks.ts'
import { fieldKindOf } from '#client/tasks/fields/fieldTypes.ts'
import { MOST_STARS } from '#client/ui/fields/RatingField.tsx'
import { SignatureImage } from '#client/ui/fields/SignatureImage.tsx'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { customFieldText } from '#common/fields/customFieldText.ts'
import {
  customFieldOptionColor,
  customFieldValueText,
  parseFilesValue,
  parseOptionsValue,
  parsePeopleValue,
  parseSignature,
} from '#common/fields/fieldValues.ts'
import type { CustomFieldRecord } from '#common/fields/records.ts'

interface FieldValueProps {
  field: Pick<CustomFieldRecord, 'field_type' | 'options' | 'name'>
  value: unknown
}

/** What a task holds in a custom field, to read: in a cell of a list, on a card, in an open task. Nothing for an empty one. */
export function FieldValue({ field, value }: FieldValueProps) {
  const t = useText()
  const { language } = useLanguage()
  switch (fieldKindOf(field.field_type)) {
    case 'checkbox':
      return (
        value === true && (
          <>
            <CheckGlyph />
            <span className="sr-only">{t('Yes')}</span>
          </>
        )
      )
    case 'dropdown':
    case 'labels':
      return parseOptionsValue(value).map(option => (
        <OptionBadge key={option} option={option} options={field.options} />
      ))
    case 'tasks': {
      const count = parseOptionsValue(value).length
      return (
        count > 0 && (
          <>
            <RiridaLink size={14} />
            {formatNumber(count, language)}
          </>
        )
      )
    }
    case 'people':
      return <People emails={parsePeopleValue(value)} />
    case 'files': {
      const files = parseFilesValue(value)
      return (
        files.length > 0 && (
          <>
            <RiridaAttachment size={14} />
            <bdi className="truncate">{attachmentFileName(files[0]!)}</bdi>
            {files.length > 1 && ` +${formatNumber(files.length - 1, language)}`}
          </>
        )
      )
    }
    case 'website': {
      const text = customFieldValueText(value)
      const url = openableUrl(text)
      if (!url) return <Words text={text} />
      return (
        <a href={url} target="_blank" rel="noreferrer" className="custom-field-link" title={text}>
          <bdi>{urlDisplayText(text)}</bdi>
        </a>
      )
    }
    case 'signature':
      return <SignatureImage value={parseSignature(value)} />
    case 'rating':
      return typeof value === 'number' && value > 0 && <Stars count={value} />
    case 'progress_manual':
    case 'progress_auto':
      return (
        typeof value === 'number' &&
        value > 0 && (
          <>
            <Progress value={value} aria-label={field.name} className="max-w-[120px]" />
            {customFieldText(field, value, language)}
          </>
        )
      )
    default:
      return <Words text={customFieldText(field, value, language)} />
  }
}

const Words = ({ text }: { text: string }) =>
  text && (
    <bdi className="truncate" title={text}>
      {text}
    </bdi>
  )

interface OptionBadgeProps {
  option: string
  options?: readonly string[]
}

/** One of the options of a field, in its colour. */
export const OptionBadge = ({ option, options = [] }: OptionBadgeProps) => (
  <Badge
    className="rd-tone-own custom-field-option"
    style={{ '--tone': customFieldOptionColor(option, options.indexOf(option)) } as CSSProperties}
  >
    <bdi>{option}</bdi>
  </Badge>
)

function Stars({ count }: { count: number }) {
  const { language } = useLanguage()
  return (
    <span className="custom-field-stars">
      <span className="sr-only">{formatNumber(count, language)}</span>
      {Array.from({ length: MOST_STARS }, (_, at) => (
        <RiridaStar key={at} size={14} data-on={at < count || undefined} />
      ))}
    </span>
  )
}

function People({ emails }: { emails: readonly string[] }) {
  const { everybody } = useMemberDirectory()
  const people = findProfiles(everybody, emails)
  if (!people.length) return
  return (
    <>
      {people.slice(0, 3).map((profile, at) => (
        <PersonAvatar key={emails[at]} profile={profile} size={20} title={personName(profile)} />
      ))}
      <bdi className="truncate">{people.map(personName).join(', ')}</bdi>
    </>
  )
}
