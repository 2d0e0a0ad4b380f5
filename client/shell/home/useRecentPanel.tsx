import { useToday } from '#client/core/text/clock.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/shell/home/copy.ts'
import type { HomePanel } from '#client/shell/home/HomePanels.tsx'
import { HomeRow } from '#client/shell/home/HomeRow.tsx'
import { useRecentPlaces } from '#client/shell/home/useRecentPlaces.tsx'

const SHOWN = 5

/** What somebody has opened last. */
export function useRecentPanel(workspaceId: string): HomePanel {
  const t = useText()
  const today = useToday()
  const momentLabel = useMomentLabel()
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
            moment={momentLabel(item.openedAt, today)}
          />
        ))
    ) : (
      <p className="home-hint">{t('What you open stands here.')}</p>
    ),
  }
}
