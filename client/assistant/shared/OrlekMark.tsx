import { classNames } from '#client/ui/kit/classNames.ts'

/** The picture of the assistant, wherever it takes part. */
export const ORLEK_AVATAR_URL = '/branding/orlek.svg'

/** Without a title it only accompanies a name that stands beside it. */
export const OrlekMark = ({ className, title = '' }: { className?: string; title?: string }) => (
  <img
    src={ORLEK_AVATAR_URL}
    width={30}
    height={30}
    draggable={false}
    alt={title}
    aria-hidden={!title || undefined}
    className={classNames('flex-none', className)}
  />
)
