/*
 * Offers the blocks of a page two places to move to while they are empty, handed down through the
 * context. The blocks send back the names for the line of the fold, and call `unfold` when
 * something comes into a folded one. Both containers must stay without JSX children, as
 * `useEmptyPlace` inserts and removes elements in them by hand.
 */
import '#client/crm/records/shared/RecordBlock.css'
import { type ReactNode, useMemo, useState } from 'react'
import { usePreference } from '#client/core/device/usePreference.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/records/shared/copy.ts'
import { EmptyBlocksContext } from '#client/crm/records/shared/emptyBlocks.ts'

const isTrue = (stored: unknown) => stored === true

/** The parts of the page, and below them those that hold nothing yet: what people begin every day, and the others in one line that unfolds. */
export function WithEmptyBlocks({ children }: { children: ReactNode }) {
  const t = useText()
  const { language } = useLanguage()
  // State rather than refs: the containers exist only after the first commit, and setting them
  // renders the blocks again with somewhere to go.
  const [daily, setDaily] = useState<HTMLElement | null>(null)
  const [folded, setFolded] = useState<HTMLElement | null>(null)
  const [names, noteNames] = useState<string[]>([])
  const [isChosen, choose] = usePreference('ririda:crm-empty-blocks', isTrue)
  const [isFilled, setIsFilled] = useState(false)
  const isOpen = isChosen || isFilled
  // Stays the same object while the containers do, so that new names do not render each block
  // again through the context.
  const blocks = useMemo(() => ({ daily, folded, noteNames, unfold: () => setIsFilled(true) }), [daily, folded])
  return (
    <>
      <EmptyBlocksContext value={blocks}>{children}</EmptyBlocksContext>
      <div className="crm-parts-rest">
        <div ref={setDaily} />
        <details
          hidden={!names.length}
          open={isOpen}
          onToggle={({ currentTarget: { open } }) => {
            // Rendering `open` fires this event too: opened by `isFilled`, both are true and
            // nothing is stored. When somebody then closes it, false meets true: the choice is
            // stored, and `isFilled` is cleared or it would hold the fold open.
            if (open === isOpen) return
            choose(() => open)
            setIsFilled(false)
          }}
        >
          <summary>{t('Nothing here yet: {0}', names.join(language === 'fa' ? '، ' : ', '))}</summary>
          <div ref={setFolded} />
        </details>
      </div>
    </>
  )
}
