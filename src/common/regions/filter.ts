import { useFilter } from '../data/filter'
import { regionIds, useRegionLists, type RegionPath } from './cascade'

/** A `useFilter` by region, for `<RegionFilterPanel>`. `more` has the first values of what is confirmed with it. */
export function useRegionFilter<More extends object = {}>(more = {} as More) {
  const filter = useFilter<More & { region: RegionPath }>({ ...more, region: [] })
  return Object.assign(filter, {
    lists: useRegionLists(),
    /** What the list's request sends. */
    ids: () => regionIds(filter.applied.region),
  })
}
