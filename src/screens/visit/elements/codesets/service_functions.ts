export default [
  { key: 'HC', value: 'Home care' },
  { key: 'HN', value: 'Home nursing' },
]
