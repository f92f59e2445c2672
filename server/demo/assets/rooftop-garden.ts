/** The passage that its reading exercise and the two comprehension exercises share, one paragraph an entry. */
export const rooftopGarden = [
  {
    text:
      'Last June the pupils of Class 6 carried forty old buckets up to the roof of their school. ' +
      'Meera\\u2019s grandmother, who had been a farmer, showed them how to mix soil with dry leaves. ' +
      'They planted tomatoes, spinach and chillies.',
  },
  {
    text:
      'For two weeks nothing happened. Then, one Monday morning, Samuel saw the first green leaves. ' +
      'The class watered the plants before lessons, and when it rained too hard, they covered them with old umbrellas.',
  },
  {
    text:
      'In October they sold the vegetables at the school gate and earned \\u20b9640. ' +
      'They did not spend the money on sweets. They bought seeds for the next year, ' +
      'and a bowl of water for the sparrows that had begun to visit the garden.',
  },
]

/**
 * Kept beside the passage so that the exercises can refer to each other without importing one
 * another. The reading exercise takes its own asset_uid from here and lists the other two as
 * reference_assets, so both uses follow a change. Rows that assignments.ts has already inserted
 * keep the uid they were written with.
 */
export const rooftopGardenUids = {
  reading: 'a55e7000-0000-4000-8000-000000000501',
  multipleChoice: 'a55e7000-0000-4000-8000-000000000301',
  trueFalse: 'a55e7000-0000-4000-8000-000000000302',
}
