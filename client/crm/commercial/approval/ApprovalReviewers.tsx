import { useText } from '#client/crm/commercial/approval/copy.ts'
import { NoColleagues } from '#client/crm/records/shared/NoColleagues.tsx'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { type ApprovalReviewer, MOST_REVIEWERS } from '#common/crm/commercial/approval/records.ts'

interface ApprovalReviewersProps {
  reviewers: readonly ApprovalReviewer[]
  onChange: (reviewers: ApprovalReviewer[]) => void
}

const idOf = (reviewer: ApprovalReviewer) => (reviewer.kind === 'USER' ? reviewer.email : reviewer.team_id)

/** Colleagues who decide about quotations, and teams for which any member does. */
export function ApprovalReviewers({ reviewers, onChange }: ApprovalReviewersProps) {
  const t = useText()
  const { people, teams, error, isLoading, reload } = useCrmPeople()
  const chosen = reviewers.map(idOf)
  const others = teams.filter(({ id }) => !chosen.includes(id))
  const remove = (id: string) => onChange(reviewers.filter(each => idOf(each) !== id))
  return (
    <>
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Your colleagues could not be loaded.')}
        </Notice>
      )}
      <NoColleagues />
      <ul className="approval-deciders">
        {reviewers.map(reviewer => {
          const id = idOf(reviewer)
          const person = people.find(({ email }) => email === id)
          const name = person?.name ?? teams.find(team => team.id === id)?.name
          return (
            <li key={id}>
              {reviewer.kind === 'TEAM' ? (
                <RiridaTeams size={24} />
              ) : (
                <PersonAvatar profile={person ?? { email: id }} size={24} />
              )}
              <bdi>{name ?? (!isLoading && reviewer.kind === 'USER' && id)}</bdi>
              {!name && !isLoading && (
                <span className="text-danger">
                  {t('Cannot decide any more. Remove this one and choose somebody else.')}
                </span>
              )}
              <RiridaIconButton
                label={t('Remove reviewer {0}', name ?? id)}
                className="ms-auto"
                onClick={() => remove(id)}
              >
                <CloseGlyph />
              </RiridaIconButton>
            </li>
          )
        })}
      </ul>
      {reviewers.length < MOST_REVIEWERS && (
        <div className="flex flex-wrap gap-sm">
          <PeopleMultiPicker
            selectionMode="single"
            members={people.filter(({ email }) => !chosen.includes(email))}
            loading={isLoading}
            ariaLabel={t('Add a colleague')}
            emptyLabel={t('Add a colleague')}
            secondaryLabel={t('People who use the CRM')}
            onToggle={email => onChange([...reviewers, { kind: 'USER', email }])}
          />
          {others.length > 0 && (
            <DropdownMenu>
              <DropdownMenuTrigger>
                <Button type="button" variant="outline">
                  <RiridaPlus size={14} />
                  {t('Add a team')}
                </Button>
              </DropdownMenuTrigger>
              <DropdownMenuContent>
                {others.map(({ id, name }) => (
                  <DropdownMenuItem key={id} onSelect={() => onChange([...reviewers, { kind: 'TEAM', team_id: id }])}>
                    <bdi>{name}</bdi>
                  </DropdownMenuItem>
                ))}
              </DropdownMenuContent>
            </DropdownMenu>
          )}
        </div>
      )}
    </>
  )
}
