import { useFilter, type FilterOptions } from '../data/filter'
import { regionIds, useRegionLists, type RegionPath } from './cascade'

type WithRegion<More> = More & { region: RegionPath }

/** A `useFilter` by region, for `<RegionFilterPanel>`. `more` has the first values of what is confirmed with it. */
export function useRegionFilter<More extends object = {}>({
  more = {} as More,
  ...options
}: FilterOptions<WithRegion<NoInfer<More>>> & { more?: More }) {
  const filter = useFilter<WithRegion<More>>({ ...more, region: [] }, options)
  return Object.assign(filter, {
    lists: useRegionLists(),
    /** What the list's request sends. */
    ids: () => regionIds(filter.applied.region),
  })
}
