import '#client/crm/records/shared/RecordBlock.css'
import { type ReactNode, use, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { EmptyBlocksContext, useEmptyPlace } from '#client/crm/records/shared/emptyBlocks.ts'

interface RecordBlockProps {
  title: string
  /** How many there are. */
  count?: ReactNode
  /** What can be done with it, at the end of its line. */
  actions?: ReactNode
  /** Nobody knows yet how long it is: until then all that follows on the page of a record keeps out of sight, rather than move. */
  isWaiting?: boolean
  /** It is the next step: people look for it here, also while there is nothing. */
  isNext?: boolean
  /** People begin something here every day: it stays in sight while there is nothing, though below the others. */
  isDaily?: boolean
  /** Missing while there is nothing: then it takes one line, below all that holds something. */
  children?: ReactNode
  /** Belongs to it without filling it. */
  below?: ReactNode
}

const holdsSomething = (block: HTMLElement) => !!block.querySelector(':scope > :not(header, ul:empty)')

/** A part of the page of a record or a customer, under its name. */
export function RecordBlock({
  title,
  count,
  actions,
  isWaiting = false,
  isNext = false,
  isDaily = false,
  children,
  below,
}: RecordBlockProps) {
  const format = useCrmFormatters()
  // What was in sight once stays, also while the same is read again.
  const [wasKnown, setWasKnown] = useState(!isWaiting)
  if (!isWaiting && !wasKnown) setWasKnown(true)
  const place = useRef<HTMLElement>(null)
  const [isEmpty, setIsEmpty] = useState(false)
  const [origin, setOrigin] = useState<HTMLElement | null>(null)
  const emptyPlace = useEmptyPlace({ title, isDaily, isEmpty, origin })
  // Whatever comes into it later, it stays where it stands: nothing leaves while somebody works in it.
  useLayoutEffect(() => {
    if (wasKnown) setIsEmpty(!isNext && !holdsSomething(place.current!))
  }, [wasKnown, isNext])
  const unfold = use(EmptyBlocksContext)?.unfold
  const wasFilled = useRef(false)
  useLayoutEffect(() => {
    const isFilled = isEmpty && holdsSomething(place.current!)
    if (isFilled && !wasFilled.current && !isDaily) unfold?.()
    wasFilled.current = isFilled
  })
  const block = (
    <>
      <section
        ref={place}
        className="record-block"
        aria-label={title}
        data-waiting={wasKnown ? undefined : true}
        data-empty={isEmpty || undefined}
      >
        <header>
          <h2>{title}</h2>
          {!!count && <span className="record-count">{typeof count === 'number' ? format.count(count) : count}</span>}
          {actions && <div className="record-block-actions">{actions}</div>}
        </header>
        {children}
      </section>
      {below}
    </>
  )
  return (
    <>
      {isEmpty && <span hidden ref={setOrigin} />}
      {emptyPlace ? createPortal(block, emptyPlace) : block}
    </>
  )
}
