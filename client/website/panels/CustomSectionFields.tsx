import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { useText } from '#client/website/copy.ts'
import { AddressField } from '#client/website/fields/AddressField.tsx'
import { Group } from '#client/website/fields/Group.tsx'
import { LocalizedField } from '#client/website/fields/LocalizedField.tsx'
import { PictureField } from '#client/website/fields/PictureField.tsx'
import { fieldsOf, noWords, useSiteEditing } from '#client/website/siteEditing.ts'
import { type CustomSection, type SectionCard, siteLimits } from '#common/website/siteContent.ts'

interface CustomSectionFieldsProps {
  section: CustomSection
  edit: (change: (section: CustomSection) => unknown) => void
}

/** What somebody has written for one page alone. */
export function CustomSectionFields({ section, edit }: CustomSectionFieldsProps) {
  const t = useText()
  const { editLang } = useSiteEditing()
  const { type, language = 'all', alt, items } = section
  const of = fieldsOf(section, edit)
  return (
    <div className="my-md flex flex-col gap-lg border-s border-grid ps-lg">
      <ChoiceField
        label={t('Show in')}
        value={language}
        onChange={language => edit(section => (section.language = language))}
        options={[
          ['all', t('All languages')],
          ['en', t('English only')],
          ['fa', t('Farsi only')],
          ['tr', t('Turkish only')],
        ]}
      />
      {language !== 'all' && (
        <p className="type-caption text-muted">
          {t(
            'Only the selected website language shows this section. Other translations are not required. Select the same editing language to enter its content.',
          )}
        </p>
      )}
      <LocalizedField label={t('Title')} {...of('title')} />
      <LocalizedField isLong label={t('Description')} {...of('body')} />
      <LocalizedField label={t('Eyebrow (optional)')} {...of('eyebrow')} />
      <ChoiceField
        label={t('Background')}
        {...of('tone')}
        options={[
          ['plain', t('White')],
          ['soft', t('Soft violet')],
          ['violet', t('Violet')],
        ]}
      />
      {type === 'image' && (
        <>
          <PictureField label={t('Image URL')} alt={alt[editLang]} {...of('image')} />
          <LocalizedField label={t('Image alternative text')} {...of('alt')} />
        </>
      )}
      {type === 'cards' && (
        <>
          {items.map((card, at) => (
            <Card
              // oxlint-disable-next-line react/no-array-index-key -- cards have nothing else that stays the same
              key={at}
              number={at + 1}
              card={card}
              edit={change => edit(section => change(section.items[at]!))}
              remove={() => edit(section => section.items.splice(at, 1))}
            />
          ))}
          <div>
            <Button
              type="button"
              variant="outline"
              size="sm"
              disabled={items.length >= siteLimits.cards}
              onClick={() => edit(section => section.items.push({ title: noWords(), body: noWords() }))}
            >
              {t('Add card')}
            </Button>
          </div>
        </>
      )}
      <AddressField label={t('Button link (internal path or HTTPS)')} {...of('buttonHref')} />
      <LocalizedField label={t('Button label')} {...of('buttonLabel')} />
      <p className="type-caption text-muted">
        {t('Custom sections use safe text, never HTML. A button is optional except in a call-to-action section.')}
      </p>
    </div>
  )
}

interface CardProps {
  number: number
  card: SectionCard
  edit: (change: (card: SectionCard) => unknown) => void
  remove: () => void
}

function Card({ number, card, edit, remove }: CardProps) {
  const t = useText()
  const of = fieldsOf(card, edit)
  return (
    <Group title={t('Card {0}', number)}>
      <LocalizedField label={t('Card title')} {...of('title')} />
      <LocalizedField isLong label={t('Card description')} {...of('body')} />
      <div>
        <Button type="button" variant="outline" size="sm" onClick={remove}>
          {t('Remove card')}
        </Button>
      </div>
    </Group>
  )
}
