import { Button } from '#client/ui/kit/Button.tsx'
import { SettingsDisclosure } from '#client/ui/settings/SettingsDisclosure.tsx'
import { useText } from '#client/website/copy.ts'
import { FocusField, FocusFrame } from '#client/website/fields/FocusField.tsx'
import { Group } from '#client/website/fields/Group.tsx'
import { LocalizedField } from '#client/website/fields/LocalizedField.tsx'
import { PictureField } from '#client/website/fields/PictureField.tsx'
import { fieldsOf, useSiteEditing } from '#client/website/siteEditing.ts'
import { siteLimits, type WebsiteAppPage } from '#common/website/siteContent.ts'

interface ScenesGroupProps {
  app: WebsiteAppPage
  edit: (change: (app: WebsiteAppPage) => unknown) => void
}

/** Single things that an app does, each with a part of a screenshot. */
export function ScenesGroup({ app, edit }: ScenesGroupProps) {
  const t = useText()
  const { editLang } = useSiteEditing()
  const add = () =>
    edit(({ scenes, title, short, screenshot }) =>
      scenes.push({
        id: `scene-${Date.now()}`,
        title: { ...title },
        body: { ...short },
        screenshot,
        focus: [0, 0, 100, 100],
      }),
    )
  return (
    <Group title={t('Feature scenes')}>
      {app.scenes.map((scene, at) => {
        const of = fieldsOf(scene, change => edit(app => change(app.scenes[at]!)))
        return (
          <SettingsDisclosure key={scene.id} title={<bdi>{scene.title[editLang] || t('New scene')}</bdi>}>
            <div className="flex flex-col gap-md">
              <LocalizedField label={t('Feature title')} {...of('title')} />
              <LocalizedField isLong label={t('Feature explanation')} {...of('body')} />
              <PictureField label={t('Screenshot name or HTTPS image URL')} {...of('screenshot')}>
                <FocusFrame focus={scene.focus} />
              </PictureField>
              <FocusField {...of('focus')} />
              <div>
                <Button type="button" variant="outline" size="sm" onClick={() => edit(app => app.scenes.splice(at, 1))}>
                  {t('Remove scene')}
                </Button>
              </div>
            </div>
          </SettingsDisclosure>
        )
      })}
      {app.scenes.length < siteLimits.scenes && (
        <div>
          <Button type="button" variant="outline" size="sm" onClick={add}>
            {t('Add scene')}
          </Button>
        </div>
      )}
    </Group>
  )
}
