import PeopleDirectory from '#client/people/PeopleDirectory.tsx'

/** The directory as a section of the workspace's settings. */
export default function PeopleSection() {
  return (
    <div className="flex flex-col gap-lg">
      <PeopleDirectory embedded />
    </div>
  )
}
