/*
 * Lists the form responses among the resources connected with a CRM record, and opens their
 * answers in place. The resources come from the caller. This component filters them and keeps only
 * which response is open. Connecting and removing go through the shared functions for links, and
 * both are offered only to those who may edit. The answers come from the forms code, which is
 * loaded when a response is first opened.
 */
import '#client/crm/links/links.css'
import { Suspense, useState } from 'react'
import { Link } from 'react-router'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { connect } from '#client/crm/links/connect.tsx'
import { useText } from '#client/crm/links/copy.ts'
import { openConnecting } from '#client/crm/links/data.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { ConnectedResource } from '#common/crm/links/functions.ts'

/**
 * Keeps the forms code out of this panel until somebody opens a response. The Suspense around it
 * shows waiting rows in the meantime.
 */
const ResponseAnswers = lazyPage(() => import('#client/forms/shared/ResponseAnswers.tsx'), 'ResponseAnswers')

/**
 * The list may hold resources of other kinds as well, and the panel picks out its own.
 */
interface ConnectedFormResponsesPanelProps {
  record_id: string
  /**
   * Governs only the buttons to connect and to remove. Reading the answers does not depend on it.
   */
  canEdit: boolean
  /** Of all kinds, as far as the person may open them. */
  resources: readonly ConnectedResource[]
}

/** What customers have filled in for this record. Their answers show right here. */
export function ConnectedFormResponsesPanel({ record_id, canEdit, resources }: ConnectedFormResponsesPanelProps) {
  const t = useText()
  // The entity_id of the open response, or empty when all are closed. One value means that at most
  // one is open: with A open, a click on B closes A.
  const [opened, setOpened] = useState('')
  // The count in the heading comes from this filtered list, so 5 resources with 2 responses among
  // them show 2. Zero is passed on as undefined, and the list is then left out as well.
  const responses = resources.filter(({ entity }) => entity === 'FormResponse')
  return (
    <RecordBlock
      title={t('Connected form responses')}
      count={responses.length || undefined}
      actions={
        canEdit && (
          <RiridaIconButton
            label={t('Connect a form response')}
            onClick={() => openConnecting({ record_id, kinds: ['FormResponse'] })}
          >
            <RiridaLink size={16} />
          </RiridaIconButton>
        )
      }
    >
      {responses.length > 0 && (
        <ul className="connected-responses">
          {responses.map(resource => {
            // isChanged is told twice: briefly in the row, so that it shows while the response is
            // closed, and as a full notice above the answers once it is open.
            const { entity_id, isChanged, scope } = resource
            // Falls through on empty texts too, because of ||, so each row has a name. The labels
            // of its buttons need one to tell the responses apart.
            const title = resource.title || scope || t('Form response')
            // Derived and not stored, so a response that leaves the list takes its open section
            // with it.
            const isOpen = entity_id === opened
            // The same button opens and closes, by setting this id or clearing it. Removing hands
            // the whole resource to connect with linked set to false, and does not touch the list
            // here: the row goes when the caller passes new resources. The key on the answers
            // starts them afresh for another response.
            return (
              <li key={entity_id}>
                <div>
                  <RiridaForms size={16} aria-hidden />
                  <bdi className="truncate">{title}</bdi>
                  {isChanged && <small>{t('Original response changed after review')}</small>}
                  <Button
                    size="sm"
                    variant="ghost"
                    aria-expanded={isOpen}
                    aria-label={`${isOpen ? t('Close response') : t('Open connected response')}: ${title}`}
                    onClick={() => setOpened(isOpen ? '' : entity_id)}
                  >
                    {isOpen ? t('Close response') : t('Open')}
                  </Button>
                  {canEdit && (
                    <RiridaIconButton
                      label={`${t('Remove connection')}: ${title}`}
                      onClick={() => void connect({ record_id, resource, linked: false })}
                    >
                      <CloseGlyph />
                    </RiridaIconButton>
                  )}
                </div>
                {isOpen && (
                  <section aria-label={title}>
                    {isChanged && (
                      <Notice>
                        {t(
                          'The original response changed after this connection was recorded. Review its current version in Forms.',
                        )}
                      </Notice>
                    )}
                    <Suspense fallback={<WaitingRows className="h-row" />}>
                      <ResponseAnswers
                        key={entity_id}
                        responseId={entity_id}
                        missing={<Notice>{t('You may no longer open this response.')}</Notice>}
                      />
                    </Suspense>
                    <Link className="text-primary underline" to={searchResultPath(resource)}>
                      {t('Open original in Forms')}
                    </Link>
                  </section>
                )}
              </li>
            )
          })}
        </ul>
      )}
    </RecordBlock>
  )
}
