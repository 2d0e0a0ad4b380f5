import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useText } from '#client/shell/home/copy.ts'
import type { HomePanel } from '#client/shell/home/HomePanels.tsx'
import { HomeRow } from '#client/shell/home/HomeRow.tsx'
import { useRecentPlaces } from '#client/shell/home/useRecentPlaces.tsx'

const SHOWN = 5

/** What somebody has opened last. */
export function useRecentPanel(workspaceId: string): HomePanel {
  const t = useText()
  const ageLabel = useAgeLabel()
  const { shown, isLoading, expected } = useRecentPlaces(workspaceId)
  return {
    title: t('Recent'),
    count: Math.min(shown.length, SHOWN),
    isLoading,
    expected: Math.min(expected, SHOWN),
    body: shown.length ? (
      shown
        .slice(0, SHOWN)
        .map(({ item, icon, title, detail }) => (
          <HomeRow
            key={`${item.type}:${item.id}`}
            to={item.href}
            icon={icon}
            title={title}
            detail={detail}
            moment={ageLabel(item.openedAt)}
          />
        ))
    ) : (
      <p className="home-hint">{t('What you open stands here.')}</p>
    ),
  }
}
