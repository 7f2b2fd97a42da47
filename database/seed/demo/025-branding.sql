-- What guests see of a restaurant: its own colours.

update restaurants set settings = settings || jsonb_build_object('branding', branding::jsonb)
from (values
  ('marigold kitchen', '{"accent": "#b4410e", "menu_bg": "#fff9f0", "menu_card": "#ffffff", "menu_text": "#2b1a10"}'),
  ('marigold terrace', '{"accent": "#1f6b4a", "menu_bg": "#f5faf5", "menu_card": "#ffffff", "menu_text": "#12261c"}'),
  ('greenfield', '{"accent": "#3f7d20", "menu_bg": "#f7fbf2", "menu_card": "#ffffff", "menu_text": "#1c2a12"}'),
  ('saffron harbour', '{"accent": "#f2b01e", "menu_bg": "#fffdf5", "menu_card": "#ffffff", "menu_text": "#241c05"}'),
  ('saffron station', '{"accent": "#f2b01e", "menu_bg": "#fffdf5", "menu_card": "#ffffff", "menu_text": "#241c05"}')
) look (restaurant, branding)
where id = seed.id(restaurant);
