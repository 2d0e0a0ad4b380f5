/*
 * Draws the header of a task with its Back button and below it one of two bodies: an alert with a
 * retry button when `error` is set, otherwise tabs and panes that wait. The details pane shows a
 * PageLoader for a permalink, and in other cases a hidden outline with a spoken text beside it. It
 * keeps no state of its own: the caller moves it from waiting to failure through the props, and
 * both buttons lead back to the caller.
 */
import { RiridaChevronLeft } from '#client/ui/icons/RiridaChevronLeft.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { useText } from '#client/ui/loaders/copy.ts'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

interface TaskOpeningPlaceholderProps {
  /**
   * Stays in the header when opening fails, so a task called "Plan" still reads "Plan" above the
   * alert. Without a title the header shows a bar while waiting and the failure text after an
   * error.
   */
  title?: string
  /**
   * Called by the Back button, which is there while waiting as well as after a failure.
   */
  onClose: () => void
  /** The task could not be opened. */
  error?: boolean
  /**
   * Called only from the failure body; while waiting there is no button for it.
   */
  onRetry?: () => void
  /** Without the activity beside the details. */
  singlePane?: boolean
  /** The address of a task has led here: nobody knows yet whether there is one. */
  permalink?: boolean
}

/**
 * Widths of the second bar in each of the six rows; another entry adds another row. Some widths
 * come twice, so they can not be keys and the index is used. The two widths in the activity pane
 * differ, and there the width itself is the key.
 */
const facts = ['w-1/2', 'w-1/3', 'w-2/3', 'w-1/3', 'w-1/2', 'w-1/4']

/** A task's panes before the task is there, so that nothing moves when it is. */
export function TaskOpeningPlaceholder(props: TaskOpeningPlaceholderProps) {
  // With no flags set this is a task that waits in two panes. `error` outweighs the others: the
  // whole body gives way to the alert, `permalink` no longer matters, and `singlePane` only leaves
  // its class on the frame.
  const { title, onClose, error = false, onRetry, singlePane = false, permalink = false } = props
  const t = useText()
  return (
    <div aria-busy={!error} className={classNames('task-opening-placeholder', singlePane && 'is-single-pane')}>
      <header className="task-opening-header task-detail-topbar">
        <RiridaIconButton label={t('Back')} onClick={onClose}>
          <RiridaChevronLeft size={16} className="rtl:-scale-x-100" />
        </RiridaIconButton>
        {title || error ? (
          <strong dir="auto">{title || t('Could not open task')}</strong>
        ) : (
          <Skeleton className="w-1/3" />
        )}
      </header>
      {error ? (
        <div role="alert" className="task-opening-error">
          <strong>{t('Could not open task')}</strong>
          <p>{t('Check your connection or task access, then try again.')}</p>
          <Button variant="outline" onClick={onRetry}>
            {t('Try again')}
          </Button>
        </div>
      ) : (
        <>
          <div aria-hidden className="task-opening-tabs">
            <span>{t('Details')}</span>
            <span>{t('Action Items')}</span>
            <span>{t('Activity')}</span>
          </div>
          <div className="task-detail-body-grid task-opening-body">
            <div className="task-detail-main-pane task-opening-details">
              {permalink ? (
                <PageLoader compact kind="tasklink" label={t('Loading task…')} className="task-opening-link-loader" />
              ) : (
                <>
                  <output className="sr-only">{t('Loading task…')}</output>
                  <div aria-hidden className="task-opening-skeleton">
                    <Skeleton className="task-opening-heading" />
                    {facts.map((width, at) => (
                      // oxlint-disable-next-line react/no-array-index-key -- they never move
                      <div key={at}>
                        <Skeleton className="w-2/3" />
                        <Skeleton className={width} />
                      </div>
                    ))}
                    <Skeleton className="task-opening-line" />
                    <Skeleton className="task-opening-line w-2/3" />
                  </div>
                </>
              )}
            </div>
            {!singlePane && (
              <div aria-hidden className="task-detail-activity-pane task-opening-activity">
                <strong>{t('Activity')}</strong>
                <div className="task-opening-skeleton">
                  {['w-1/2', 'w-2/3'].map(width => (
                    <div key={width}>
                      <Skeleton className="w-1/2" />
                      <Skeleton className={width} />
                    </div>
                  ))}
                </div>
                <div className="task-opening-composer" />
              </div>
            )}
          </div>
        </>
      )}
    </div>
  )
}
