import { RiridaBriefcase } from '#client/ui/icons/RiridaBriefcase.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useText } from '#client/website/copy.ts'
import { EntryCard } from '#client/website/EntryCard.tsx'
import { AddressField } from '#client/website/fields/AddressField.tsx'
import { LocalizedField } from '#client/website/fields/LocalizedField.tsx'
import { PictureField } from '#client/website/fields/PictureField.tsx'
import { fieldsOf, moveEarlier, noWords, useSiteEditing } from '#client/website/siteEditing.ts'

/** Who works with the product, and who makes it. */
export function PeoplePanel() {
  return (
    <>
      <Companies />
      <Founders />
    </>
  )
}

function Companies() {
  const t = useText()
  const { content, update, editLang } = useSiteEditing()
  const add = () =>
    update(({ companies }) =>
      companies.push({ id: crypto.randomUUID(), enabled: false, name: noWords(), url: '', logo: '' }),
    )
  return (
    <SettingsPanel
      icon={RiridaBriefcase}
      title={t('Companies')}
      description={t('Companies that the website shows as customers.')}
    >
      {content.companies.map((company, at) => {
        const of = fieldsOf(company, change => update(site => change(site.companies[at]!)))
        return (
          <EntryCard
            key={company.id}
            title={company.name[editLang] || t('New company')}
            shown={{ label: t('Show company'), ...of('enabled') }}
            moveLabel={t('Move up')}
            moveEarlier={at ? () => update(site => moveEarlier(site.companies, at)) : undefined}
            removeLabel={t('Remove')}
            remove={() => update(site => site.companies.splice(at, 1))}
          >
            <LocalizedField label={t('Company name')} {...of('name')} />
            <AddressField label={t('Website URL')} {...of('url')} />
            <PictureField label={t('Favicon or logo URL')} {...of('logo')} />
          </EntryCard>
        )
      })}
      <Button type="button" variant="outline" className="mt-lg" onClick={add}>
        {t('Add company')}
      </Button>
    </SettingsPanel>
  )
}

function Founders() {
  const t = useText()
  const { content, update, editLang } = useSiteEditing()
  const add = () =>
    update(({ founders }) =>
      founders.push({ id: crypto.randomUUID(), enabled: false, name: noWords(), role: noWords(), image: '' }),
    )
  return (
    <SettingsPanel icon={RiridaPlainPeople} title={t('Founding team')} description={t('The people who make Ririda.')}>
      {content.founders.map((founder, at) => {
        const of = fieldsOf(founder, change => update(site => change(site.founders[at]!)))
        const fallback = of('fallbackImage')
        return (
          <EntryCard
            key={founder.id}
            title={founder.name[editLang] || t('New team member')}
            shown={{ label: t('Show team member'), ...of('enabled') }}
            moveLabel={t('Move up')}
            moveEarlier={at ? () => update(site => moveEarlier(site.founders, at)) : undefined}
            removeLabel={t('Remove')}
            remove={() => update(site => site.founders.splice(at, 1))}
          >
            <LocalizedField label={t('Name')} {...of('name')} />
            <LocalizedField label={t('Role')} {...of('role')} />
            <PictureField label={t('Photo URL')} {...of('image')} />
            <AddressField
              label={t('Fallback photo URL (optional)')}
              value={fallback.value ?? ''}
              onChange={fallback.onChange}
            />
          </EntryCard>
        )
      })}
      <Button type="button" variant="outline" className="mt-lg" onClick={add}>
        {t('Add team member')}
      </Button>
    </SettingsPanel>
  )
}
