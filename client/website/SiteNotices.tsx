import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useText } from '#client/website/copy.ts'
import type { SiteDraft, SiteDraftState } from '#client/website/createSiteDraft.ts'
import { useSectionLabels } from '#client/website/useSectionLabels.ts'
import type { Language } from '#common/core/text/language.ts'
import type { SiteProblem } from '#common/website/findSiteProblems.ts'

interface SiteNoticesProps {
  draft: SiteDraft
  state: SiteDraftState
  editLang: Language
}

/** What keeps the website from being saved, and what somebody else has saved in the meantime. */
export function SiteNotices({ draft, state, editLang }: SiteNoticesProps) {
  const t = useText()
  const { content, problems, clashes, overtakenBy } = state
  const { labelOf } = useSectionLabels()
  const named = [...content.stories.map(({ label, ...story }) => ({ ...story, name: label })), ...content.companies]
  const entries = [...named, ...content.founders, ...content.apps.map(({ slug, title }) => ({ id: slug, name: title }))]
  const nameOf = (id: string) =>
    (content.pages[id]?.title ?? entries.find(entry => entry.id === id)?.name)?.[editLang] || id
  const lists: Record<string, string> = {
    pages: t('Pages'),
    pageLayouts: t('Page layout'),
    hiddenSections: t('Website sections'),
    stories: t('Team workflows'),
    apps: t('App pages'),
    companies: t('Companies'),
    founders: t('Founding team'),
  }
  const reasons: Record<SiteProblem['reason'], string> = {
    text: t('A section that is shown needs a title and a text in each of its languages.'),
    cards: t('A section that is shown needs a card, and each card a title.'),
    picture: t('A picture is missing, or has an address that does not begin with https://.'),
    button: t('A button needs a label and a link.'),
    link: t('A link has to be an internal path, or begin with https://.'),
  }

  function placeOf({ list, page = '', id }: SiteProblem) {
    if (list !== 'sections') return nameOf(id)
    const section = content.pageLayouts?.[page]?.find(section => section.id === id)
    return `${nameOf(page)} › ${section ? labelOf(section, editLang) : id}`
  }

  return (
    <>
      {overtakenBy && (
        <Notice tone="info">
          {t(
            '{0} has saved the website in the meantime. Those changes are in your draft now, and yours are all there. Look at them, and save again.',
            overtakenBy,
          )}
        </Notice>
      )}
      {clashes.map(clash => (
        <Notice
          key={clash.path.join('/')}
          action={
            <span className="flex flex-wrap gap-sm">
              <Button type="button" variant="outline" size="sm" onClick={() => draft.keepMine(clash)}>
                {t('Keep mine')}
              </Button>
              <Button type="button" variant="outline" size="sm" onClick={() => draft.takeTheirs(clash)}>
                {t('Take theirs')}
              </Button>
            </span>
          }
        >
          <strong>
            {t('You have both changed this: {0}', `${lists[clash.path[0]!]} › ${nameOf(clash.path[1] ?? '')}`)}
          </strong>
          <Version label={t('Yours')} value={clash.mine} />
          <Version label={t('Theirs')} value={clash.theirs} />
        </Notice>
      ))}
      {problems.length > 0 && (
        <Notice tone="danger">
          <strong>{t('The website is not saved yet')}</strong>
          <ul>
            {problems.map(problem => (
              <li key={`${problem.page} ${problem.id} ${problem.reason}`}>
                <bdi>{placeOf(problem)}</bdi>: {reasons[problem.reason]}
              </li>
            ))}
          </ul>
        </Notice>
      )}
    </>
  )
}

function Version({ label, value }: { label: string; value: unknown }) {
  const t = useText()
  const said = typeof value === 'boolean' ? (value ? t('Visible') : t('Hidden')) : value
  return (
    <p dir="auto">
      {label}: {typeof said === 'string' ? said : t('another arrangement')}
    </p>
  )
}
