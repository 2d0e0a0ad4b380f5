import { useText } from '#client/clips/copy.ts'
import { useLibrary } from '#client/clips/library/useLibrary.ts'
import { readClipProgress } from '#client/clips/shared/clipProgress.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { formatClipTime } from '#common/clips/formatClipTime.ts'

/** The newest clips, and before them those that the person has begun to watch. */
export default function ClipsWidget({ rows }: WidgetProps) {
  const t = useText()
  const { language } = useLanguage()
  const account = useAuth().user?.id ?? ''
  const { clips, ...library } = useLibrary()
  const watched = new Map(
    library.workspaces.flatMap(({ id }) => readClipProgress(account, id)).map(entry => [entry.id, entry]),
  )
  const shown = clips
    .filter(({ file_url }) => file_url)
    .toSorted((one, other) => (watched.get(other.id)?.updated ?? 0) - (watched.get(one.id)?.updated ?? 0))
    .slice(0, rows)
  return (
    <WidgetContent from={library} isFilled={shown.length > 0} empty={t('No clips yet')}>
      {shown.map(({ id, name, duration_ms, poster_url }) => {
        const seconds = watched.get(id)?.seconds
        return (
          <WidgetRow
            key={id}
            to={createPageUrl('Clips', { clip: id, resume: seconds && 1 })}
            mark={
              poster_url ? (
                <img
                  src={resolveApiUrl(`${poster_url}?preview=small`)}
                  alt=""
                  loading="lazy"
                  className="widget-poster"
                />
              ) : (
                <RiridaPlay size={16} />
              )
            }
            title={name}
            detail={
              seconds && duration_ms ? (
                <span className="flex items-center gap-sm">
                  <Progress aria-label={t('Watched')} value={seconds * 1000} max={duration_ms} className="w-[48px]" />
                  {t('Go on at {0}', formatClipTime(seconds * 1000, language))}
                </span>
              ) : (
                duration_ms > 0 && formatClipTime(duration_ms, language)
              )
            }
          />
        )
      })}
    </WidgetContent>
  )
}
