export default [
  { key: 'KH', value: 'Kotihoito' },
  { key: 'KSH', value: 'Kotisairaanhoito' },
]
